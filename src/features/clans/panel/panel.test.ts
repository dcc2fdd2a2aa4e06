import { expect, test } from 'vitest';
import type { LeaguePointsMessageModel } from '../clans/api.ts';
import { hearPoints } from './held-points.ts';

const message = (sourceType: string, userBalance: number) => ({ sourceType, userBalance }) as LeaguePointsMessageModel;

test('points that come with a reward are held back, and only more of them take their place', () => {
  const reward = message('reward', 50);
  expect(hearPoints(undefined, message('', 900))).toEqual({ held: undefined });
  expect(hearPoints(undefined, message('spin in 664', 20))).toEqual({ points: 20 });
  expect(hearPoints(undefined, reward)).toEqual({ held: reward });
  expect(hearPoints(reward, message('reward', 40))).toEqual({ held: reward });
  expect(hearPoints(reward, message('reward', 60)).held?.userBalance).toBe(60);
});
