import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { Play, Preview } from '../../api.ts';
import { type Card, CardDeckHelper } from './cards.ts';
import { cardWheelPlay, cardWheelPreview, written } from './model.ts';
import { homework } from './stand-in.ts';

const card = (id: number, selected: boolean): Card => ({ id, selected, cardValue: id % 2 ? 'NEW_SLICE' : 'REMOVE_BAD' });

test('opened cards are those of the whole round, and the next round begins without them', () => {
  const deck = new CardDeckHelper(new Random(1));
  const idsOf = (cards: readonly Card[]) => cards.map(({ id }) => id);
  expect(idsOf(deck.getOpenedCards([card(3, true), card(4, false)], 1))).toEqual([3]);
  expect(idsOf(deck.getOpenedCards([card(5, true)], 0))).toEqual([3, 5]);
  expect(deck.getOpenedCards([], 2)).toEqual([]);
});

test('who comes back between two choices finds the cards, the wheel and the win as they left them', () => {
  const random = new Random(4);
  const game = homework.begin(random);
  const preview = () => cardWheelPreview(reader(Preview)(homework.tell(game, 100), 'a test'));
  const closed = () => preview().allItemsActivityStates.flatMap((isClosed, id) => (isClosed ? id : []));
  const deck = preview().data.cards.map(({ cardValue }) => cardValue);
  expect(deck.toSorted()).toEqual([...game.deck].toSorted());
  while (!homework.prize(game)) {
    const choice = homework.choices(game).at(-1)!;
    const before = preview();
    homework.play(game, choice, random);
    const { data, totalWin } = cardWheelPlay(reader(Play)(homework.tell(game, 100, choice), 'a test'), 100);
    expect({ sectors: data.sectors, totalWin }).toEqual({ sectors: preview().data.sectors, totalWin: preview().totalWin });
    if (before.gameRound === 0) {
      expect([data.openedSectors.length, data.stopped, data.modification]).toEqual([1, -1, game.deck[choice]]);
      expect(closed()).not.toContain(choice);
    } else expect([data.openedSectors, data.sectors[data.stopped]!.kind === 'EMPTY']).toEqual([[], false]);
  }
});

test('a sector is what its reward says, by the names that all games of the service share', () => {
  const combinations = [
    { combinationId: 0, complete: true, rewards: [{ type: 'COINS_MULTIPLIER', value: 5 }] },
    { combinationId: 1, rewards: [{ type: 'SPINS', value: 2 }] },
    { combinationId: 2, rewards: [] },
  ];
  const { data } = cardWheelPlay(reader(Play)({ combinations, info: { gameRound: 1 } }, 'a test'), 100);
  expect([data.sectors.map(written), data.stopped]).toEqual([['×5', '+2', ''], 0]);
});
