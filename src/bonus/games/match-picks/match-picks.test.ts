import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { Play, Preview } from '../../api.ts';
import { dealMatch } from './match.stand-in.ts';
import { boardReader, featuresIn, wonMultiplier } from './model.ts';
import { gems } from './stand-in.ts';

test('the drawn feature is the first with three, and every thing lies on the board as often as it should', () => {
  const counts = [4, 5, 5, 5];
  for (let seed = 0; seed < 200; seed++) {
    const { winner, order } = dealMatch(
      new Random(seed),
      [
        [0, 1],
        [1, 1],
        [2, 1],
        [3, 1],
      ],
      counts,
    );
    const firstThree = order.findIndex((feature, i) => order.slice(0, i + 1).filter((other) => other === feature).length === 3);
    expect([order[firstThree], counts.map((_, feature) => order.filter((other) => other === feature).length)]).toEqual([winner, counts]);
  }
});

test('a feature that has no reward wins nothing', () => {
  expect([1, 7].map((featureId) => wonMultiplier({ currentRewards: [40, 20], selectedItem: { featureId } }))).toEqual([20, 0]);
});

test('what was opened before is found in the preview, and stays when an answer tells only its own item', () => {
  const item = (itemId: number, selected: boolean) => ({ itemId, info: { feature: '2', selected } });
  const board = boardReader();
  const opened = [
    board.preview(reader(Preview)({ items: [item(0, false), item(4, true)] })),
    board.play(reader(Play)({ selectedItems: [item(1, true)] })),
    board.play(reader(Play)({ selectedItems: [item(4, true), item(1, true), item(3, true)] })),
  ];
  expect(opened.map(({ featureItems }) => featureItems.map(({ id }) => id))).toEqual([[4], [4, 1], [4, 1, 3]]);
  expect(opened.map(({ selectedItem }) => selectedItem?.id)).toEqual([4, 1, 3]);
});

test('the third gem of a kind wins what the kind is worth, and only then the others are told', () => {
  const game = gems.begin(new Random(5));
  const read = () => featuresIn(reader(Play)(gems.tell(game, 100), 'a test'));
  expect(read()).toMatchObject({ featureItems: [], selectedItem: undefined, averageBet: 100 });
  while (!gems.prize(game)) {
    const choice = gems.choices(game).at(-1)!;
    expect(read().featureItems.every(({ selected }) => selected)).toBe(true);
    gems.play(game, choice, new Random(1));
    expect(read().selectedItem).toMatchObject({ id: choice, selected: true });
  }
  const { featureItems, totalWin, averageBet, ...last } = read();
  expect([featureItems.length, averageBet * wonMultiplier(last)]).toEqual([12, gems.prize(game)!.bets! * 100]);
  expect(totalWin).toBe(averageBet * wonMultiplier(last));
});
