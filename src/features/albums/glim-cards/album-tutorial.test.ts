import { expect, test, vi } from 'vitest';
import { NotFound } from '../../../engine/content/downloads.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { provide } from '../../../runtime/inject.ts';
import { IDynamicConfig } from '../../../runtime/settings.ts';
import { loadTutorial } from './album-tutorial.ts';

test.each([
  ['does not exist is no reason to offer the tutorial again', new NotFound('404'), false],
  ['could not be loaded may come the next time', new Error('The network is gone'), true],
])('a page that %s', async (_, failure, isMissing) => {
  const server = new GameServer();
  const { session } = await startGame([], server);
  const config = { ...server.config, 'stage_data:collectibles_image_path': 'https://pictures/albums' };
  const game = session.open('Here', [provide(IDynamicConfig, () => config)]);
  vi.spyOn(session.get(Pictures), 'get').mockRejectedValue(failure);
  expect(await loadTutorial(game, { id: 51 })).toEqual({ pages: [], videoUrl: '', isMissing });
});
