import { Game } from '../engine/game/game.ts';
import { build, button, holder, list, picture, sceneView, slider } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import { Lobby } from './api.ts';
import { banner } from './banners/banner.ts';
import { bottomBar } from './bottom-bar/bottom-bar.ts';
import { hall } from './hall/hall.ts';
import { door } from './launch/launch.ts';
import { scrollBar } from './hall/scroll-bar.ts';
import { dress } from './seasonal-art.ts';
import { topPanel } from './top-bar/top-panel.ts';

const Hall = sceneView('Lobby/scene@.object', {
  background: picture('background'),
  games: list('games'),
  banner: holder('banner'),
  bannerRoom: holder('bannerRoom'),
  topPanel: holder('topPanel'),
  bottomBar: holder('bottomBar'),
  scrollBar: holder('scrollBar'),
  knob: slider('scroll_bar'),
  back: button('leftArrowScroll'),
  on: button('rightArrowScroll'),
});

/** One visit to the lobby. It ends with the number of the machine that the player opens. */
export async function lobby(host: Host): Promise<number> {
  const view = await build(host, Hall);
  host.own(host.get(Game).sounds.music('music-lobby'));
  // Each part stands for itself: one that fails, or whose server is silent, leaves the others as they are.
  host.start(() => dress(host, view.background, 'background'));
  host.start(() => topPanel(host, view.topPanel));
  host.start(() => bottomBar(host, view.bottomBar));
  host.start(async () => {
    await Promise.race([banner(host, view.banner, view.bannerRoom), host.delay(1000)]).catch((error: unknown) => host.report(error));
    await hall(host, view.games);
  });
  host.start(() => scrollBar(host, view.games, view));
  host.own(() => host.publish(Lobby.closed));
  const machine = await host.next(host.get(door));
  host.publish(Lobby.completed);
  return machine;
}
