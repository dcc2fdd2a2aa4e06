import { cubic } from '../../../engine/actions/easing.ts';
import { changePlace, settle } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { middleIn, sound } from '../../../framework/motion/motion.ts';
import { personParts, showPerson } from '../../../framework/views/people.ts';
import { build, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Random } from '../../../runtime/random.ts';
import { par, play, tween, unlessSkipped, wait } from '../../../runtime/steps.ts';
import { type LadderLayout, milestoneStatus, missionOffsets } from './model.ts';
import type { LavaState, Racer } from './server.ts';

const Stone = sceneView('LavaQuest/Arena/sceneLavaStone.object', {
  stone: states('stone', 'done', 'now', 'ahead'),
  places: label('placesTxt'),
});
const PlayerIcon = sceneView('LavaQuest/Arena/sceneLavaArenaPlayerIcon.object', { icon: holder('iconHolder'), ...personParts() });

/** Units from the leftmost to the rightmost stone. */
const ladderWidth = 430;
/** Around the middle of a stone; the player stands in front. */
const spots = [
  [0, -26],
  [-46, -32],
  [46, -32],
  [-24, -50],
  [24, -50],
] as const;
const mostRacers = spots.length;

const startSpreadMs = 260;
const takeOffMs = 120;
const jumpMs = 620;
const landingMs = 140;
const chance = new Random();

/** Somebody leaves one place and comes to another, each of which has an icon of them. */
async function jump(host: Host, from: SceneNode, to: SceneNode): Promise<void> {
  const [start, end] = [from, to].map((icon) => middleIn(to.parent!, icon)) as [{ x: number; y: number }, { x: number; y: number }];
  await host.animate(wait(chance.nextDouble() * startSpreadMs));
  from.visible = false;
  const [x, y] = [start.x - end.x, start.y - end.y];
  Object.assign(to, { x, y, visible: true, state: 'jumps' });
  await host.animate(
    unlessSkipped(sound('LavaQuest/jump')),
    wait(takeOffMs),
    tween(jumpMs, (part) => void Object.assign(to, { x: x * (1 - part), y: y * (1 - part) }), cubic.inOut),
    wait(landingMs),
  );
}

/** Stones from the shore below to the island above, and those who stand on them. */
export function ladder(host: Host, into: SceneNode, layout: LadderLayout) {
  let stones = 0;
  let offsets: readonly number[] = [];
  let standing: { readonly life: Host; readonly icons: readonly SceneNode[] } = { life: host.child(), icons: [] };
  const built = host.child();

  function place(node: SceneNode, stone: number, [x, y]: readonly [number, number] = [0, 0]): void {
    const height = 1 - (stone + 0.5) / (stones + 1);
    changePlace(node, 'all', { at: [0.5, height], offset: [(offsets[stone] ?? 0) + x, y] });
  }

  async function stand(stone: number, who: readonly Racer[]) {
    const life = host.child();
    const icons = await Promise.all(
      who.slice(0, mostRacers).map(async ({ name, avatar }, i) => {
        const view = await build(life, PlayerIcon, into);
        showPerson(view, { name, avatar });
        place(view.icon, stone, spots[i]);
        view.icon.order = 20 - i;
        view.icon.state = i === 0 ? 'me' : 'other';
        return view.icon;
      }),
    );
    settle(into.game);
    return { life, icons };
  }

  return {
    /** The stones as the race has them. */
    async show(state: LavaState): Promise<void> {
      [stones, offsets] = [state.missions.length, missionOffsets(ladderWidth, state.missions.length, layout)];
      for (const [i, mission] of state.missions.entries()) {
        const view = await build(built, Stone, into);
        place(view.stone, mission.index);
        view.stone.state = milestoneStatus(state, mission);
        view.places.text = String(state.missions[i - 1]?.places || ''); // the mission before tells how many may jump here
      }
    },
    /** The first of them is the player. */
    async put(stone: number, who: readonly Racer[]): Promise<void> {
      const before = standing;
      standing = await stand(stone, who);
      before.life.end();
    },
    /** All jump on to the next stone, except for those who were too slow. */
    async goOn(stone: number, who: readonly Racer[]): Promise<void> {
      const before = standing;
      standing = await stand(stone, who);
      const { icons } = standing;
      for (const icon of icons) icon.visible = false;
      await Promise.all(icons.map((icon, i) => jump(host, before.icons[i] ?? before.icons[0]!, icon)));
      const slow = before.icons.slice(icons.length);
      if (slow.length > 0) await host.animate(sound('LavaQuest/falls'), par(...slow.map((icon) => play(icon as never, 'falls'))));
      before.life.end();
    },
    async fall(): Promise<void> {
      const [me] = standing.icons;
      if (me) await host.animate(sound('LavaQuest/falls'), play(me as never, 'falls'), wait(500));
    },
  };
}
