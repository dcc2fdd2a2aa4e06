import { expect, test } from 'vitest';
import { GameServer, startGame } from '../framework/testkit.ts';
import { LoadingScreen } from './loading.ts';

test('the splash is told to go also when the game is there before the loading screen', async () => {
  const { session } = await startGame([], new GameServer());
  let told = 0;
  new LoadingScreen(session, () => told++).dispose();
  expect(told).toBe(1);
});
