import { Game } from '../src/engine/game/game.ts';
import { ListNode } from '../src/engine/input/list.ts';
import { Texture } from '../src/engine/render/texture.ts';
import { compileScene } from '../src/engine/scenes/compile.ts';
import { SceneFile } from '../src/engine/scenes/scene-file.ts';
import type { SceneSource } from '../src/engine/scenes/source.ts';
import { GameServer, startGame } from '../src/framework/testkit.ts';
import { IUIFactory } from '../src/framework/view.ts';
import bottomBar from '../src/lobby/bottom-bar/bottom-bar.scene.ts';
import hall from '../src/lobby/hall/hall.scene.ts';
import lines from '../src/lobby/hall/line.scene.ts';
import { lobby } from '../src/lobby/lobby.ts';
import { lobbyStandIn } from '../src/lobby/stand-in.ts';
import { timeBonusStandIn } from '../src/store/time-bonuses/stand-in.ts';
import tiles from '../src/lobby/tiles/tile.scene.ts';
import topPanel from '../src/lobby/top-bar/top-panel.scene.ts';
import { provide } from '../src/runtime/inject.ts';
import { against, type Row } from './row.ts';

const scenes = new Map(
  [hall, topPanel, ...bottomBar, ...lines, ...tiles].map((source: SceneSource) => [
    source.path,
    new SceneFile(compileScene(source), source.path),
  ]),
);
const texture = new Texture({ width: 168, height: 234, data: new Uint8Array(0) });
const tile = { texture, at: [0, 0, 168, 234], size: [168, 234], scale: 1 } as const;

/** A lobby with so many machines, as it stands on the screen. Each call glides on by a frame, and back at the end. */
async function gliding(machines: number) {
  const server = new GameServer(lobbyStandIn, timeBonusStandIn);
  server.answer('machines', () => ({ machines: Array.from({ length: machines }, (_, id) => ({ id, name: `Machine ${id}` })) }));
  for (const path of ['posters', 'settings', 'assets']) server.answer(path, () => ({}));
  const { session } = await startGame([], server);
  const game = session.get(Game);
  game.content.picture = () => tile;
  session.scope.add(provide(IUIFactory, () => ({ create: async ({ path }) => scenes.get(path)!.create(game) })));
  void lobby(session).catch(() => {}); // it ends with the session

  const frame = async (): Promise<void> => {
    await new Promise<void>((done) => void setImmediate(done));
    game.frame(16);
  };
  let list: ListNode | undefined;
  while (!list?.end) {
    await frame();
    list = game.screen.findAs(ListNode, 'games');
  }
  let way = 18; // units: a screen in a second
  const glide = () => {
    if (list.scroll <= 0) way = 18;
    if (list.scroll >= list.end) way = -18;
    list.scroll += way;
    game.frame(16);
  };
  for (let i = 0; i < 200; i++) {
    glide();
    await frame(); // until there are as many tiles as can be seen at once
  }
  return { glide, end: () => session.end() };
}

const row: Row = {
  what: 'ten screens of the lobby with 1000 machines, not 30',
  async measure() {
    const [many, few] = [await gliding(1000), await gliding(30)];
    const screens = (glide: () => void) => () => {
      for (let i = 0; i < 700; i++) glide();
    };
    const times = await against('', screens(many.glide), screens(few.glide)).measure();
    many.end();
    few.end();
    return times;
  },
};
export default [row];
