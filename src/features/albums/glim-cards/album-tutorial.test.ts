import { expect, onTestFinished, test, vi } from 'vitest';
import { NotFound } from '../../../engine/content/downloads.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import type { Host } from '../../../runtime/host.ts';
import { provide } from '../../../runtime/inject.ts';
import { IDynamicConfig } from '../../../runtime/settings.ts';
import { loadTutorial } from './album-tutorial.ts';

async function visit(settings: object): Promise<Host> {
  const server = new GameServer();
  const { session } = await startGame([], server);
  return session.open('Here', [provide(IDynamicConfig, () => ({ ...server.config, ...settings }))]);
}

test.each([
  ['does not exist is no reason to offer the tutorial again', new NotFound('404'), false],
  ['could not be loaded may come the next time', new Error('The network is gone'), true],
])('a page that %s', async (_, failure, isMissing) => {
  const host = await visit({ 'stage_data:collectibles_image_path': 'https://pictures/albums' });
  vi.spyOn(host.get(Pictures), 'get').mockRejectedValue(failure);
  expect(await loadTutorial(host, { id: 51 })).toEqual({ pages: [], videoUrl: '', isMissing });
});

test('the operators have a folder of films, but none of this album', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  class MissingFilm extends EventTarget {
    set src(_: string) {
      queueMicrotask(() => this.dispatchEvent(new Event('error')));
    }
    load() {}
    pause() {}
    removeAttribute() {}
  }
  vi.stubGlobal('document', { createElement: () => new MissingFilm() });
  onTestFinished(() => void vi.unstubAllGlobals());
  const host = await visit({ 'stage_data:heroes_videos_path': 'https://films/', OTHER_HERO_INTRO_TUTORIAL_NAME: 'intro_{0}.mp4' });
  expect(await loadTutorial(host, { id: 51 })).toEqual({ pages: [], videoUrl: '', isMissing: false });
});
