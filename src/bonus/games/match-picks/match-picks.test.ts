import { expect, test } from 'vitest';
import { Random } from '../../../runtime/random.ts';
import { dealMatch } from './match.server.ts';
import { wonMultiplier } from './model.ts';

test('the drawn feature is the first with three, and every thing lies on the board as often as it should', () => {
  const counts = [4, 5, 5, 5];
  for (let seed = 0; seed < 200; seed++) {
    const { winner, order } = dealMatch(new Random(seed), [[0, 1], [1, 1], [2, 1], [3, 1]], counts); // prettier-ignore
    const firstThree = order.findIndex((feature, i) => order.slice(0, i + 1).filter((other) => other === feature).length === 3);
    expect([order[firstThree], counts.map((_, feature) => order.filter((other) => other === feature).length)]).toEqual([winner, counts]);
  }
});

test('a feature that has no reward wins nothing', () => {
  expect([1, 7].map((featureId) => wonMultiplier({ currentRewards: [40, 20], selectedItem: { id: 0, featureId } }))).toEqual([20, 0]);
});
