import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { RemoteTutorials } from '../../../framework/tutorial/progress.ts';
import { answer } from '../../../runtime/bus.ts';
import { CoinsReset } from './api.ts';
import { coinsReset } from './module.ts';
import { canStartCoinsV2Onboarding } from './onboarding.ts';
import { isAcceptable } from './server.ts';
import { coinsMigrationStandIn, convertCoins } from './stand-in.ts';

test('a converted player reads what their coins have become', async () => {
  const server = new GameServer(coinsMigrationStandIn);
  server.change((player) => convertCoins(player));
  const { session, see } = await startGame([coinsReset], server);
  const seen = [(await see('oldTxt')).text, (await see('newTxt')).text, await session.ask(CoinsReset.loadMigrationInfo)];
  expect(seen).toEqual(['1,000,000,000', '1,000,000', true]);
  expect(isAcceptable({ migrated: true, oldBalance: 1, newBalance: 1, extraCoins: 0, conversionRate: 0 })).toBe(false);
});

test('without the server the info is not loaded, and without a tutorial nothing starts', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { session } = await startGame([coinsReset], new GameServer());
  answer(RemoteTutorials, { hasTutorial: (_, { tutorialType }) => tutorialType === 'due' })(session);
  const starts = await Promise.all(['due', 'done'].map((type) => canStartCoinsV2Onboarding(session, type)));
  expect([await session.ask(CoinsReset.loadMigrationInfo), starts]).toEqual([false, [true, false]]);
  errors.mockRestore();
});
