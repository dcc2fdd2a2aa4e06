import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { nativeAchievements } from './module.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('an achievement that the phone does not know leaves the others', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const unlocked: string[] = [];
  const unlock = async (id: string) => {
    if (id === 'retired') throw new Error(id);
    unlocked.push(id);
  };
  vi.stubGlobal('plugins', { achievements: { unlock } });
  const server = new GameServer();
  const achievements = ['retired', 'first level'].map((id) => ({ id, counts: 'level', from: 1 }));
  server.answer('settings', () => ({ settings: { achievements } }));
  await startGame([nativeAchievements], server);
  await expect.poll(() => unlocked).toEqual(['first level']);
});
