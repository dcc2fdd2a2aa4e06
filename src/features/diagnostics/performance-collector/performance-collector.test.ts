import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { performanceCollector } from './module.ts';

const event = {
  id: 'a1',
  timestamp: 1766860000,
  type: 'ApplicationNotResponding',
  value: 'Main thread hangs',
  mechanism: { type: 'AppExitInfo' },
};

test.each([
  { hung: 'was never hung', answer: '', told: [], errors: 0 },
  { hung: 'has hung', answer: JSON.stringify(event), told: ['LAST_ANR_EVENT'], errors: 0 },
  { hung: 'left half a record', answer: '{"id":', told: [], errors: 1 },
])('an app that $hung starts, and tells us $told', async ({ answer, told, errors }) => {
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal('__native', { retrieveLastSentryAnrEvent: () => answer });
  const game = await startGame([performanceCollector], new GameServer());
  expect([game.told, logged.mock.calls.length]).toEqual([told, errors]);
  vi.unstubAllGlobals();
  logged.mockRestore();
});
