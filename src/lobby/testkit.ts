import { Game } from '../engine/game/game.ts';
import { ListNode } from '../engine/input/list.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import { compileScene } from '../engine/scenes/compile.ts';
import { SceneFile } from '../engine/scenes/scene-file.ts';
import { TextNode } from '../engine/text/text-node.ts';
import { IFeatureProvider, type Module, startModule } from '../framework/feature.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { placeholderScene } from '../framework/views/placeholder-scene.ts';
import { IUIFactory, type SceneView } from '../framework/views/view.ts';
import { provide } from '../runtime/inject.ts';
import { operatorsStandIn } from '../stand-in/operators.ts';
import { timeBonusStandIn } from '../store/time-bonuses/stand-in.ts';
import posters from './banners/poster.scene.ts';
import { favoritesStandIn } from './favorites/stand-in.ts';
import halls from './hall/hall.scene.ts';
import lines from './hall/line.scene.ts';
import { lobby } from './lobby.ts';
import { lobbyModule } from './module.ts';
import playlists from './playlists/playlist.scene.ts';
import { lobbyStandIn } from './stand-in.ts';
import tiles from './tiles/tile.scene.ts';
import { promotionStandIn } from './top-bar/stand-in.ts';
import { uiConfigurationStandIn } from './ui-configuration/stand-in.ts';

const scenes = new Map(
  [...halls, ...lines, ...tiles, ...posters, ...playlists].map((one) => [one.path, new SceneFile(compileScene(one), one.path)]),
);

/** Rows for the server's list, numbered from 1. */
export const machineRows = (count: number, more: object = {}) =>
  Array.from({ length: count }, (_, i) => ({ id: i + 1, name: `M${i + 1}`, ...more }));

/** A server with these machines and no posters. */
export function hallServer(machines: readonly object[]): GameServer {
  const server = new GameServer(
    lobbyStandIn,
    promotionStandIn,
    uiConfigurationStandIn,
    timeBonusStandIn,
    favoritesStandIn,
    operatorsStandIn,
  );
  server.answer('machines', () => ({ machines }));
  server.answer('posters', () => ({}));
  return server;
}

const isSeen = (node: SceneNode): boolean =>
  node.visible && !node.hidden && (node.parent ? isSeen(node.parent) : node === node.game.screen);

/** A player before the lobby, whose hall has its real scenes. Flags that only change its behaviour are off unless named. */
export async function hallGame(server: GameServer, modules: readonly Module[] = [], flags = ['oneRoomArenaScrolling']) {
  const started = await startGame([], server);
  const { session } = started;
  const game = session.get(Game);
  const create = async (view: SceneView) => scenes.get(view.path)?.create(game) ?? placeholderScene(game, view);
  session.scope.add(
    provide(IUIFactory, () => ({ create })),
    provide(IFeatureProvider, () => ({ isFeatureIdEnabled: (id) => flags.includes(id), isSegmentIdEnabled: () => true })),
  );
  await Promise.all([lobbyModule, ...modules].map((module) => startModule(session, module)));
  const frames = async (count: number) => {
    for (let i = 0; i < count; i++) {
      await new Promise<void>((done) => void setImmediate(done));
      game.frame(16);
    }
  };
  const seen = (id: string) => game.screen.all(SceneNode).filter((node) => node.id === id && isSeen(node));
  const isOnScreen = (node: SceneNode) => node.bounds().x >= 0 && node.bounds().x + node.bounds().width <= game.screen.width;
  const inSight = () =>
    seen('GameButton')
      .filter(isOnScreen)
      .toSorted((a, b) => a.bounds().x - b.bounds().x || a.bounds().y - b.bounds().y);
  const nameOn = (tile: SceneNode) => tile.findAs(TextNode, 'nameTxt')!.text;
  return {
    ...started,
    game,
    frames,
    seen,
    /** The names on the tiles that are seen whole. */
    names: () => inSight().map(nameOn),
    tileOf: (name: string) => inSight().find((tile) => nameOn(tile) === name)!,
    /** One visit, until its first tile can be tapped. `chosen` is the machine with which it ends. */
    async visit() {
      const host = session.child();
      const chosen = lobby(host).finally(() => host.end());
      chosen.catch(() => {}); // a test that ends first has no use for it
      while (seen('GameButton').length === 0) await frames(1);
      return { host, chosen, list: game.screen.findAs(ListNode, 'games')! };
    },
  };
}

export function press(node: SceneNode | undefined): void {
  node!.press!.begin();
  node!.press!.end();
}
