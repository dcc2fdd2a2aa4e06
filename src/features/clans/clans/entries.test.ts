import { expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clanFeatureEntries } from './entries.ts';

test.each([
  { flags: ['wallTradeBlastGame', 'wallTradePickABoom', 'wallTradeSnake'], kinds: [] },
  { flags: ['wallTrade'], kinds: ['TRADE'] },
  { flags: ['wallTrade', 'wallTradeBlastGame', 'wallTradePickABoom'], kinds: ['TRADE', 'TRADE_PICK_GAME', 'TRADE_PICK_GAME'] },
  { flags: ['clanChallenges', 'clanTournaments'], kinds: ['CHALLENGES_BONUS', 'CHALLENGES', 'TOURNAMENTS'] },
])('with $flags members can do $kinds together', async ({ flags, kinds }) => {
  const { session } = await startGame([], new GameServer());
  vi.spyOn(session.get(IFeatureProvider), 'isFeatureIdEnabled').mockImplementation((id) => flags.includes(String(id)));
  expect(clanFeatureEntries(session).map(({ kind }) => kind)).toEqual(kinds);
});
