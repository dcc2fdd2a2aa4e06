import { expect, test } from 'vitest';
import { reader } from '../../../runtime/record.ts';
import { albumOf } from './album.ts';
import { receivedCards } from './received-cards.ts';
import { extractTriggerType } from './received.ts';
import { AlbumConfig, AlbumState, type Receipt } from './server.ts';

const album = albumOf(
  reader(AlbumConfig)({ id: 60, sets: [{ id: 1, cards: [{ id: 7 }, { id: 9 }] }] }),
  reader(AlbumState)({ cards: [{ id: 7, count: 2 }, { id: 9, count: 5, shinyVersionInfo: { id: 59, count: 1 } }] }), // prettier-ignore
);
const receipt = (cardId: number, totalCount: number) => ({ cardId, totalCount, albumId: 60 }) as Receipt;

test.each([
  ['the first copy of two that come together', [receipt(7, 1), receipt(7, 2)], [true, false]],
  ['the same, told with the number of both', [receipt(7, 2), receipt(7, 2)], [true, false]],
  ['none that the player had', [receipt(9, 5), receipt(7, 4)], [false, false]],
  ['the first one on foil, however many others there are', [receipt(59, 5)], [true]],
])('new is %s', (_, receipts, isNew) => expect(receivedCards([album], receipts).map((card) => card.isNew)).toEqual(isNew));

test.each([
  ['52:SPIN', 'SPIN'],
  ['SPIN', 'SPIN'],
  ['152:SPIN', '152:SPIN'],
  ['', ''],
])('of "%s", the reason without the album is "%s"', (text, reason) => expect(extractTriggerType(52, text)).toBe(reason));
