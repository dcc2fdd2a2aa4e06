import type { SceneNode } from '../engine/nodes/node.ts';
import { playMusic } from '../framework/motion/motion.ts';
import { offer } from '../framework/screen/outlets.ts';
import { build, holder, list, picture, sceneView, states, type View } from '../framework/views/view.ts';
import { INetwork } from '../net/network.ts';
import { IGameSession } from '../net/session.ts';
import { isServed } from '../runtime/bus.ts';
import type { Host } from '../runtime/host.ts';
import { insist } from '../runtime/insist.ts';
import { Category, logger } from '../runtime/log.ts';
import { clamp } from '../runtime/numbers.ts';
import { timeMonitor } from '../runtime/periods.ts';
import { IGamerSettings } from '../runtime/settings.ts';
import { Lobby } from './api.ts';
import { arrive } from './arrival.ts';
import { lobbyBanners } from './banners/banners.ts';
import { bottomBar } from './bottom-bar/bottom-bar.ts';
import { games } from './catalogue/catalogue.ts';
import { isInstalled, isOnPhone } from './catalogue/membership.ts';
import { isSingleRoom } from './catalogue/rooms.ts';
import { showBackground, showBackgroundAnimation } from './hall/background.ts';
import { hall } from './hall/hall.ts';
import { pageArrows, scrollBar, webParts } from './hall/web-navigation.ts';
import { door } from './launch/launch.ts';
import { posters } from './server.ts';
import { topPanel } from './top-bar/top-panel.ts';
import { Arrival, lobbyCovers, LobbyPluginOutlet, lobbyVisit } from './visit.ts';

const log = logger('ArenaRootController', Category.APPLICATION);

const parts = {
  ui: holder('lobbyUi'),
  mood: states('roomMood', 'DEFAULT', 'FAVORITES', 'CLASSIC', 'GLIMCLUB', 'VIP'),
  background: picture('BgHolder'),
  parallax: holder('parallaxBgHolder'),
  backgroundAnimation: holder('lobbyBgAnimation'),
  icons: holder('IconContainer'),
  games: list('games'),
  shadowAbove: holder('shadowAbove'),
  banner: holder('BannerContainer'),
  bannerRoom: holder('bannerRoom'),
  bottomBanner: holder('bottomBanner'),
  connection: holder('ConnectionContainer'),
  topPanel: holder('topPanel'),
  bottomBar: holder('bottomBar'),
  fade: holder('lottoFade'),
  plugins: holder('pluginContainer'),
};
const PhoneLobby = sceneView('Lobby/scene@.object', parts);
const WebLobby = sceneView('Lobby/sceneWebLobby.object', { ...parts, ...webParts });
type LobbyView = View<typeof parts> | View<typeof parts & typeof webParts>;

/** Milliseconds that the machines wait for the banner, so that they need not move aside for it. */
const bannerPatience = 500;

/** One visit to the lobby. It ends with the number of the machine that the player opens. */
export async function lobby(host: Host): Promise<number> {
  const opening = timeMonitor('Lobby', host.get(IGamerSettings));
  const isWeb = host.scope.find(IGameSession) !== undefined && !isInstalled(host);
  const view: LobbyView = await (isWeb ? build(host, WebLobby) : build(host, PhoneLobby));
  host.own(() => {
    host.get(lobbyVisit).arenaDestination = undefined;
    host.publish(Lobby.stopped);
    host.publish(Lobby.closed);
  });
  const { hidden, faded } = host.get(lobbyCovers);
  hidden.watch(host, (owners) => (view.ui.visible = owners.length === 0));
  faded.watch(host, (owners) => {
    view.fade.visible = owners.length > 0;
    view.bottomBar.order = owners.length > 0 ? 1 : 0; // in front of the fade
  });
  offer(host, LobbyPluginOutlet, view.plugins);

  host.start(async () => {
    await host.next(Lobby.loaded);
    opening.dispose();
    // Only now, since the music weighs as much as all pictures before.
    playMusic(host, 'music-lobby');
  });
  // Each part stands for itself: one that fails, or whose server is silent, leaves the others as they are.
  void insist(host, (me) => showBackground(me, view));
  host.start(() => showBackgroundAnimation(host, view.backgroundAnimation));
  host.start(() => topPanel(host, view.topPanel));
  host.start(() => fill(host, view));
  if (isOnPhone(host)) showConnection(host, view.connection);

  const machine = await host.next(host.get(door));
  host.publish(Lobby.completed);
  log.info(`Completing controller with result machine ${machine}`);
  return machine;
}

async function fill(host: Host, view: LobbyView): Promise<never> {
  const visit = host.get(lobbyVisit);
  const isSlim = visit.arenaDestination === 'SOCIAL_LIFT_FROM_MACHINE' && isServed(host, Arrival.showSlimDestination);
  if (isSlim) {
    host.publish(Lobby.opened);
    host.publish(Lobby.loaded);
    await host.ask(Arrival.showSlimDestination, { destination: 'SOCIAL_LIFT_FROM_MACHINE' });
  }
  let bar = showBottomBar(host, view);
  let games = await showGames(host, view);
  if (!isSlim) host.publish(Lobby.opened);
  host.start(() => arrive(host, { ...visit }));
  for (;;) {
    const [what, wanted] = await host.choice({ reload: Lobby.reload, makeRoom: Lobby.makeRoom });
    if (what === 'makeRoom') {
      bar.end();
      games.end();
      await host.ask(Arrival.showSlimDestination, wanted);
      bar = showBottomBar(host, view);
    } else {
      await refresh(host);
      visit.userCameFromSource = 'LOBBY';
      games.end();
    }
    games = await showGames(host, view);
  }
}

function showBottomBar(lobby: Host, view: LobbyView): Host {
  log.debug('Init bottom panel');
  const host = lobby.child();
  host.start(() => bottomBar(host, view.bottomBar));
  return host;
}

const refresh = (host: Host) => host.wait(Promise.allSettled([host.get(games).updateMachines(), host.get(posters).refresh()]));

/** Banners and machines. They end with the host that comes back. */
async function showGames(lobby: Host, view: LobbyView): Promise<Host> {
  log.debug('Init ArenaGamesController');
  const host = lobby.child();
  view.games.enabled = false;
  await host.attempt(Promise.race([lobbyBanners(host, view), host.delay(bannerPatience)]));
  shadeScrolled(host, view);
  const table = await hall(host, view.games, view.icons);
  if ('scrollBar' in view) host.start(async () => (isSingleRoom(host) ? scrollBar(host, table, view) : pageArrows(host, table, view)));
  return host;
}

/** Machines get dark where they slip beneath the upper bar. At the table's beginning, the shadow would lie on the banner's clock. */
const shadeScrolled = (host: Host, { games, shadowAbove }: LobbyView) =>
  host.on(games.scrolled, () => void (shadowAbove.alpha = clamp(games.scroll / 48, 0, 1)));

function showConnection(host: Host, sign: SceneNode): void {
  const network = host.get(INetwork);
  const show = () => void (sign.visible = !network.isOnline);
  host.on(network.changed, show);
  show();
}
