import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { onRewardsToBonus, RewardsToBonus } from './rewards-to-bonus.ts';

test('a feature gets the bundles that are meant for it, and no empty ones', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const { session, say } = await startGame([], new GameServer());
  const got: (readonly string[])[] = [];
  onRewardsToBonus(session, 'BetIndex', (bundleIds) => got.push(bundleIds));
  for (const payload of [
    { feature: 'BetIndex', bundleIds: ['a', 'b'] },
    { feature: 'betindex', bundleIds: ['other'] },
    { feature: 'BetIndex', bundleIds: [] },
    { feature: 'BetIndex' },
  ])
    say(RewardsToBonus.type, payload);
  expect(got).toEqual([['a', 'b']]);
  expect(warn).toHaveBeenCalledTimes(2);
});
