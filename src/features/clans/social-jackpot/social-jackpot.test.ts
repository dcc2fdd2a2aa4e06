import { expect, test } from 'vitest';
import { startGame } from '../../../framework/testkit.ts';
import { GameServer } from '../../../stand-in/testkit.ts';
import { socialJackpots } from './index.ts';
import { SocialJackpotServer } from './server.ts';

test.each([
  [{}, []],
  [{ socialJackpot: {} }, []],
  [
    { socialJackpot: { maxProgressPerMachine: { 664: 5000, 'machine-585': 700 } } },
    [
      ['664', 5000],
      ['machine-585', 700],
    ],
  ],
])('the jackpots of %j', async (answer, jackpots) => {
  const server = new GameServer();
  server.answer(SocialJackpotServer.jackpots.path, () => answer);
  const { session } = await startGame([], server);
  expect([...(await session.ask(socialJackpots))]).toEqual(jackpots);
});
