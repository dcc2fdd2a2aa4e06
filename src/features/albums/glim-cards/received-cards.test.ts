import { expect, test } from 'vitest';
import { reader } from '../../../runtime/record.ts';
import { albumOf } from './album.ts';
import { completionsBy, receivedCards } from './received-cards.ts';
import { extractTriggerType } from './received.ts';
import { AlbumConfig, AlbumState, type Receipt } from './server.ts';

const album = albumOf(
  reader(AlbumConfig)({ id: 60, sets: [{ id: 1, cards: [{ id: 7 }, { id: 9 }] }] }),
  reader(AlbumState)({
    cards: [
      { id: 7, count: 2 },
      { id: 9, count: 5, shinyVersionInfo: { id: 59, count: 1 } },
    ],
  }),
);
const receipt = (cardId: number, totalCount?: number) => ({ cardId, totalCount, albumId: 60 }) as Receipt;

test.each([
  ['the first copy of two that come together', [receipt(7, 1), receipt(7, 2)], [true, false]],
  ['the same, told with the number of both', [receipt(7, 2), receipt(7, 2)], [true, false]],
  ['none that the player had', [receipt(9, 5), receipt(7, 4)], [false, false]],
  ['the first one on foil, however many others there are', [receipt(59, 5)], [true]],
  ['none that the album has had, of those told by their ids alone', [receipt(7), receipt(9)], [false, false]],
])('new is %s', (_, receipts, isNew) => expect(receivedCards([album], receipts).map((card) => card.isNew)).toEqual(isNew));

test.each([
  ['52:SPIN', 'SPIN'],
  ['SPIN', 'SPIN'],
  ['152:SPIN', '152:SPIN'],
  ['', ''],
])('of "%s", the reason without the album is "%s"', (text, reason) => expect(extractTriggerType(52, text)).toBe(reason));

const nearlyFull = (id: number) =>
  albumOf(
    reader(AlbumConfig)({
      id,
      sets: [
        { id: 1, cards: [{ id: 7 }, { id: 9 }] },
        { id: 2, cards: [{ id: 8 }] },
      ],
    }),
    reader(AlbumState)({
      cards: [
        { id: 7, count: 1 },
        { id: 9, count: 5 },
      ],
    }),
  );
const inFull = { cardId: 7, albumId: 11, albumIteration: 1, setId: 1, completedSetMilestoneId: '1' } as Receipt;
test.each([
  ['a new album, told by its id alone', 60, { cardId: 7, albumId: 0, albumIteration: -1 } as Receipt],
  ['an old album, told by its id alone', 11, { cardId: 7, albumId: 0, albumIteration: -1 } as Receipt],
  ['an old album, told in full', 11, inFull],
])('the last card of a set finishes it once: %s', (_, albumId, one) =>
  expect(completionsBy([one], [nearlyFull(albumId)], [])).toEqual([{ albumId, iteration: 1, setId: 1 }]),
);
