/*
 * Lays the toys of a level on the floor of the case and moves the claw over them. The toys that
 * lie there are kept by item id, together with the child host they were built on, and a new layout
 * replaces both at once. A round goes from lay to sway, and then to grab with the item that was
 * won, or to stop when there is none. The toy is never attached to the claw: both are moved side
 * by side with equal times and easings.
 */
import { cubic, curves } from '../../../engine/actions/easing.ts';
import { changePlace, settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { flyTo, middleIn, sound } from '../../../framework/motion/motion.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { build, holder, sceneView, states } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { createSeededRandom } from '../../../runtime/random.ts';
import { forever, move, par, play, wait } from '../../../runtime/steps.ts';
import { isToy } from './model.ts';
import type { ClawItem } from './server.ts';
import { floorSize } from './theme.ts';
import { toyPictures } from './toys.ts';

const MachineView = sceneView('SkuMachine/Arena/sceneMachine.object', {
  toys: holder('toys'),
  claw: holder('claw'),
  pincers: states('pincers', 'open', 'closed'),
  grip: holder('grip'),
  chute: holder('chute'),
});
const Toy = sceneView('SkuMachine/Arena/sceneToy.object', { toy: holder('toy') });

const swayMs = 620;
/** It sways at least so long, however fast the server is. */
const suspenseMs = 1300;

/** The glass case with its toys, and the claw over them. */
export async function glassCase(host: Host, into: SceneNode) {
  const [view, pictureOf] = await Promise.all([build(host, MachineView, into), toyPictures(host)]);
  let lying = { life: host.child(), toys: new Map<string, SceneNode>() };
  // A host of its own lets the endless swing be ended without ending the case.
  let swaying: Host | undefined;
  let since = 0;

  async function lay(items: readonly ClawItem[], rewarded: readonly string[]): Promise<void> {
    const [before, life] = [lying, host.child()];
    lying = { life, toys: new Map() };
    // Another lay may replace the shared map while these toys are still being built, so they go
    // into the map of their own call.
    const here = lying.toys;
    const left = items.filter((item) => item.status !== 'REWARDED' && !rewarded.includes(item.id)).filter(isToy);
    before.life.end();
    await Promise.all(
      left.map(async (item) => {
        const { toy } = await build(life, Toy, view.toys);
        // Counted among all items and not among those left, so a toy keeps its place when its
        // neighbours are won.
        const place = items.indexOf(item);
        // Seeded with the id, so a toy gets the same shift and tilt at each layout, as long as the
        // order of the random calls stays.
        const random = createSeededRandom(item.id);
        const columns = Math.ceil(items.length / 2);
        const [column, row] = [place % columns, Math.floor(place / columns)];
        // With ten items there are five columns. Place 7 is column 2 of row 1, so its x is (2 +
        // 0.5 + 0.3) / 5 - 0.5 = 0.06 of the floor's width, give or take 8.
        const x = ((column + 0.5 + (row % 2) * 0.3) / columns - 0.5) * floorSize[0] + (random() - 0.5) * 16;
        const y = (row - 0.05) * 58 + (random() - 0.5) * 14;
        changePlace(toy, 'all', { offset: [x, y] });
        toy.angle = (random() - 0.5) * 34;
        toy.order = row;
        here.set(item.id, toy);
        await bindImage(life, pictureOf(item, place), toy);
      }),
    );
    settle(into.game);
  }

  return {
    lay,
    /** The claw swings over the toys until the server has chosen. */
    sway(): void {
      since = clock.now();
      view.pincers.state = 'open';
      // Only the latest swing can be ended, so stop or grab has to come before the next sway.
      swaying = host.child();
      swaying.start((me) =>
        me.animate(
          forever(move(view.claw, { x: 150, angle: -7 }, swayMs, cubic.inOut), move(view.claw, { x: -150, angle: 7 }, swayMs, cubic.inOut)),
        ),
      );
    },
    stop(): void {
      swaying?.end();
      host.start((me) => me.animate(move(view.claw, { x: 0, y: 0, angle: 0 }, 400)));
    },
    async grab(id: string): Promise<void> {
      // Waits for what is left of the suspense: 800 ms if the sway began 500 ms ago, nothing after
      // 1300 ms. The claw swings on meanwhile.
      await host.animate(wait(Math.max(0, suspenseMs - (clock.now() - since))));
      swaying?.end();
      const toy = lying.toys.get(id);
      if (!toy) return;
      // Both are measured in the claw's parent, the space in which the claw itself moves, so their
      // difference can be added to its place.
      const [target, grip] = [middleIn(view.claw.parent!, toy), middleIn(view.claw.parent!, view.grip)];
      const x = view.claw.x + target.x - grip.x;
      // Also how far the toy has to rise later, since the claw then goes back from this depth to
      // 0.
      const depth = view.claw.y + target.y - grip.y;
      await host.animate(
        move(view.claw, { x, angle: 0 }, 420, cubic.inOut),
        sound('SkuMachine/rope'),
        move(view.claw, { y: depth }, 620, cubic.inOut),
        play(view.pincers, 'closed'),
        sound('SkuMachine/snap'),
      );
      toy.order = 50;
      const chute = middleIn(view.claw.parent!, view.chute);
      // Measured anew now that the claw hangs over the toy. If x is 100 and this is 180, claw and
      // toy both travel 80.
      const away = view.claw.x + chute.x - middleIn(view.claw.parent!, view.grip).x;
      await host.animate(
        par(move(view.claw, { y: 0 }, 700, cubic.inOut), move(toy, { y: toy.y - depth, angle: 0 }, 700, cubic.inOut)),
        par(move(view.claw, { x: away }, 620, cubic.inOut), move(toy, { x: toy.x + away - x }, 620, cubic.inOut)),
        play(view.pincers, 'open'),
        sound('SkuMachine/drop'),
        par(flyTo(toy, view.chute, 380, curves.in), move(toy, { scale: 0.7 }, 380)),
      );
      toy.visible = false;
      // Forgotten here, so that the next shuffle leaves it alone.
      lying.toys.delete(id);
      await host.animate(move(view.claw, { x: 0 }, 360, cubic.inOut));
    },
    /** The toys of the next level tumble in. */
    async shuffle(items: readonly ClawItem[], rewarded: readonly string[]): Promise<void> {
      await host.animate(
        sound('SkuMachine/shuffle'),
        par(...[...lying.toys.values()].map((toy) => move(toy, { y: 220, alpha: 0 }, 420, curves.in))),
      );
      // Comes after the fall, because it ends the host of the old toys and fills the map that the
      // lines below read.
      await lay(items, rewarded);
      for (const toy of lying.toys.values()) toy.y = -420;
      // The toys start 50 ms apart, so the tenth sets off 450 ms after the first.
      await host.animate(par(...[...lying.toys.values()].map((toy, i) => [wait(i * 50), move(toy, { y: 0 }, 520, curves.out)])));
    },
  };
}
