/*
 * Works out the expected return of a line exactly, by walking all 100,000 rows of five symbols,
 * each weighted by its chance, so no luck enters the result.
 */
import { expect, test } from 'vitest';
import { symbols, weights, winOn } from './rules.ts';

test('the machine gives back about 95 % of all bets', () => {
  const all = weights.reduce<number>((sum, weight) => sum + weight, 0);
  let back = 0;
  const walk = (icons: readonly number[], chance: number): void => {
    if (icons.length === 5) back += chance * winOn(icons).pays;
    else for (const icon of symbols.keys()) walk([...icons, icon], (chance * weights[icon]!) / all);
  };
  walk([], 1);
  expect(back).toBeGreaterThan(0.94);
  expect(back).toBeLessThan(0.96);
});
