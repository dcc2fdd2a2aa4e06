import { expect, test, vi } from 'vitest';
import { container, scene } from '../../../engine/scenes/source.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { build, picture, sceneView } from '../../../framework/views/view.ts';
import { Host } from '../../../runtime/host.ts';
import { provide, Scope } from '../../../runtime/inject.ts';
import { configFrom } from '../../../runtime/server/config.ts';
import { IDynamicConfig } from '../../../runtime/settings.ts';
import { introFilm } from './album-tutorial.ts';
import { imageUrl, showPicture } from './images.ts';

const hostWith = (config: object) => new Host(new Scope('test').add(provide(IDynamicConfig, () => ({ ...config }))));
const folder = 'https://pictures.example/albums/';

test.each([
  { folder: '', template: 'GlimCards/Reef/{0}/crab', url: 'GlimCards/Reef/small/crab', why: 'comes with the game' },
  { folder, template: '/reef/{0}/crab.png', url: `${folder}reef/small/crab.png?cache=7`, why: 'lies in the folder' },
  { folder, template: 'reef/crab.png?v=2', url: `${folder}reef/crab.png?v=2&cache=7`, why: 'has one size, and a query of its own' },
  { folder, template: 'https://brand.example/{0}.png', url: 'https://brand.example/small.png?cache=7', why: 'is somebody else’s' },
  { folder, template: '', url: '', why: 'does not exist' },
])('a picture that $why', ({ folder, template, url }) => {
  const host = hostWith({ 'stage_data:collectibles_image_path': folder, OTHER_COLLECTIBLES_CACHE_ID: 7 });
  expect(imageUrl(host, template, 'small')).toBe(url);
});

test('the film of an album has its id in its name, and lies in the folder of all films', () => {
  const config = configFrom({
    stage_data: { heroes_videos_path: 'https://films.example/' },
    other: { hero_intro_tutorial_name: 'intro_{0}.mp4' },
  });
  expect([introFilm(hostWith(config), 51), introFilm(hostWith({}), 51)]).toEqual(['https://films.example/intro_51.mp4', '']);
});

test('until its own picture comes, a place on the page shows its sign, not the card of the page before', async () => {
  const art = container({ id: 'art', size: [40, 40] }, container({ id: 'sign' }));
  const { session } = await startGame([], new GameServer(), [scene('card.object', container({}, art))]);
  const view = await build(session, sceneView('card.object', { art: picture('art') }));
  let arrive = () => {};
  vi.spyOn(session.get(Pictures), 'get').mockImplementation(
    () => new Promise((come) => (arrive = () => come({ texture: {}, at: [0, 0, 8, 8], size: [8, 8], scale: 1 } as never))),
  );
  const hasSign = () => view.art.node.find('sign') !== undefined;
  const seen = [hasSign()];
  for (const card of ['crab', 'pearl']) {
    showPicture(view.art, `https://art/${card}.png`);
    seen.push(hasSign());
    arrive();
    await view.art.load(`https://art/${card}.png`);
    seen.push(hasSign());
  }
  expect(seen).toEqual([true, true, false, true, false]);
});
