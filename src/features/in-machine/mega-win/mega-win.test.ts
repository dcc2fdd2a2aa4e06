import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import { celebrateBigWin } from './index.ts';
import { calculateProgress, logSpaceInterpolation, MIN_EXPAND_VALUE as min } from './progress.ts';

test.each([
  [0, 100 * min, min],
  [0.5, 100 * min, 10 * min],
  [1, 100 * min, 100 * min],
  [1.5, 12_345, 12_345],
  [0.5, min, min / 2],
])('after %f of its time a count to %i has reached %i', (t, target, value) =>
  expect(logSpaceInterpolation(t, target)).toBeCloseTo(value, 6),
);

test('greatness stays between nothing and all', () => {
  expect([-5, 0, 100, 1e7, 1e12].map(calculateProgress)).toEqual([0, 0, 0, 0.5, 1]);
});

test('on a phone messages follow only where the win has been closed', async () => {
  const game = await startGame([], new GameServer());
  const triggered: string[] = [];
  answer(InApps, { trigger: (_, { trigger }) => void triggered.push(trigger) })(game.session);
  await celebrateBigWin(game.session, 1e6, false);
  await Promise.all([celebrateBigWin(game.session, 1e6, true), game.tap('closeBtn')]);
  expect(triggered).toEqual(['BIG_WIN', 'BIG_WIN']);
});
