import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { Play } from '../../api.ts';
import { cardPickPlayModel } from './model.ts';
import { pizzaCards } from './stand-in.ts';

test('recipes change slices, then the pizza stops at one that multiplies the bet', () => {
  const random = new Random(2);
  const game = pizzaCards.begin(random);
  const startData = { guid: '', skinId: 0, type: 'PizzaCards', launchMode: 'SLOT_BONUS' } as const;
  const play = (choice: number) => {
    pizzaCards.play(game, choice, random);
    return cardPickPlayModel(reader(Play)(pizzaCards.tell(game, 1000, choice), 'a test'), startData, 1000);
  };
  for (const [choice, picksLeft] of [
    [3, 2],
    [0, 1],
    [5, 0],
  ] as const) {
    const { data, ...told } = play(choice);
    expect(told).toMatchObject({ gameRound: 0, picksLeft, totalWin: 0, canBuyDeluxe: false });
    expect([data.openedSectors.length, data.stopped, data.cards[0]!.id]).toEqual([1, -1, choice]);
    expect(data.cards).toHaveLength(picksLeft ? 1 : 6);
  }
  while (!pizzaCards.prize(game)) {
    const { data, totalMultiplier, totalWin } = play(0);
    expect([data.openedSectors, totalWin]).toEqual([[], totalMultiplier * 1000]);
    expect(data.sectors[data.stopped]!.kind).not.toBe('EMPTY');
  }
});
