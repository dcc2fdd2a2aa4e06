import { curves } from '../../engine/actions/easing.ts';
import { Game } from '../../engine/game/game.ts';
import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { middleIn } from '../../framework/motion/motion.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { build, holder, label, sceneView, sprite } from '../../framework/views/view.ts';
import { Machines } from '../../machine/api.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import { move, par, type Step } from '../../runtime/steps.ts';
import { tooLong } from '../../runtime/too-long.ts';
import { Lobby } from '../api.ts';
import type { GameModel } from '../catalogue/game-model.ts';
import { showHeroes } from '../tiles/tile-pictures.ts';

const Opening = sceneView('Lobby/sceneOpening.object', {
  ground: holder('ground'),
  stage: holder('stage'),
  picture: sprite('picture'),
  preloader: holder('preloader'),
  name: label('nameTxt'),
});

/** Milliseconds: then something has gone wrong, and the player wants to see where they are. */
const patience = 60_000;

/**
 * The heroes of the tile that was tapped come near, and their light covers the change of rooms. When the machine is ready,
 * the player goes through them. This lasts until the screen is covered; the rest belongs to the session, since the lobby ends.
 * Without the scene the machine opens all the same.
 */
export async function goIn(host: Host, game: GameModel, tile?: SceneNode): Promise<void> {
  const covered = new Signal();
  host.get(Session).start((me) => show(me, game, tile, covered).finally(() => covered.emit()));
  await host.next(covered);
}

async function show(me: Host, game: GameModel, tile: SceneNode | undefined, covered: Signal): Promise<void> {
  const building = build(me, Opening, me.get(Screen).flights);
  me.start(async (one) => {
    const { scene } = await one.next(Machines.preloader); // most machines have none
    const root = me.own(await one.wait(me.get(Game).content.scene(scene)));
    const view = await building;
    view.preloader.add(root);
    view.picture.hidden = true;
  });
  const { ground, stage, picture, preloader, name } = await building;
  showHeroes(me, picture, game.gameId);
  name.text = game.name.toLocaleUpperCase();
  settle(me.get(Game));

  ground.alpha = stage.alpha = 0;
  // The machine begins to load as soon as nobody can see it, while the heroes still come near.
  const close: Step = [move(ground, { alpha: 1 }, 300), () => covered.emit()];
  const cover = par(growOut(picture, tile), close, move(stage, { alpha: 1 }, 400));
  await Promise.all([me.choice({ machine: Machines.ready, lobby: Lobby.opened, late: tooLong(patience) }), me.animate(cover)]);
  await me.delay(60); // the first frame of a machine takes longer than others
  await me.animate(
    par(
      move(picture, { scale: 2.2, alpha: 0 }, 270, curves.in),
      move(stage, { scale: 1.5, alpha: 0 }, 220, curves.in),
      move(preloader, { scale: 1.5, alpha: 0 }, 270, curves.in),
      move(ground, { alpha: 0 }, 280, curves.in),
    ),
  );
}

/** Takes the place of the tile, and grows from there. */
function growOut(picture: SceneNode, tile: SceneNode | undefined): Step {
  if (!tile) {
    picture.alpha = 0;
    return move(picture, { alpha: 1 }, 300);
  }
  const [start, end] = [middleIn(picture.parent!, tile), middleIn(picture.parent!, picture)];
  Object.assign(picture, { x: start.x - end.x, y: start.y - end.y, scale: tile.bounds().width / picture.bounds().width });
  tile.alpha = 0;
  return move(picture, { x: 0, y: 0, scale: 1 }, 420, curves.out);
}
