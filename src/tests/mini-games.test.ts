/** Every mini game is played to its end by taps at random, with a new page after each step: `SEED=7 npm test mini-games`. */

import { afterEach, expect, test, vi } from 'vitest';
import { seed } from '../../tools/test-luck.ts';
import type { Item } from '../stand-in/inventory.ts';
import { getSkuAmount, SkuId } from '../store/rewards/api.ts';
import { miniGames } from './mini-games.ts';
import { playAtRandom } from './random-play.ts';

const worthOf = (items: readonly Item[]) => ({ coins: getSkuAmount(items, SkuId.COINS), gems: getSkuAmount(items, SkuId.GEMS) });

afterEach(() => void vi.restoreAllMocks());

test.each(Object.entries(miniGames))('%s', async (name, game) => {
  let prizes: readonly (readonly Item[])[] = [[]]; // free spins bring nothing by themselves
  const won = await playAtRandom(name, game, seed, (player) => {
    const now = game.prizes(player);
    if (now.length > 0) prizes = now;
  });
  expect(prizes.map(worthOf)).toContainEqual(won);
});
