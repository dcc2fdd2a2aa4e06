import { curves } from '../../../engine/actions/easing.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import { flyTo, middleIn, sound } from '../../../framework/motion/motion.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import { play, type Stateful, wait } from '../../../runtime/steps.ts';
import { putThing } from '../kit/api.ts';
import { mostReels } from './theme.ts';

const log = logger('MapCrazeMachineView', Category.FEATURE);

const expanded: Readonly<Record<number, string>> = {
  1: 'showDirectionReelStatic',
  2: 'showDirectionReelStatic3',
  3: 'showDirectionReelStatic3',
  4: 'showDirectionReelStatic4',
  5: 'showDirectionReelStatic5',
};
const collapsed: Readonly<Record<number, string>> = {
  1: 'showDirectionReelStatic',
  2: 'hideDirectionReel3',
  3: 'hideDirectionReel3',
  4: 'hideDirectionReel4',
  5: 'hideDirectionReel5',
};

/** The small machine beside the map: one reel says how far the camel goes, the others which way. */
export function playMachine(host: Host, changeReel: SceneNode & Stateful, rewardReel: SceneNode & Stateful) {
  const reels = range(mostReels).map((i) => changeReel.find(`direction_${i}`)!);

  async function expandDirectionReelsTo(count: number): Promise<void> {
    log.info(`Begin expand direction reels to ${count}.`);
    changeReel.state = 'rewardReelStatic';
    const state = expanded[count];
    if (!state) log.warn(`The ${count} is not supported.Used 4 reels instead.`);
    await host.animate(play(changeReel, state ?? 'showDirectionReelStatic4'));
    log.info(`Finish expand direction reels to ${count}.`);
  }
  async function collapseDirectionReelsFrom(count: number): Promise<void> {
    changeReel.state = 'rewardReelStatic';
    const state = collapsed[count];
    if (!state) log.warn(`The ${count} is not supported.Colapse without animation to one reel`);
    await host.animate(play(changeReel, state ?? 'showDirectionReelStatic'));
    changeReel.state = 'directionReelStatic';
  }

  return {
    expandDirectionReelsTo,
    collapseDirectionReelsFrom,
    /** The reels stop one after the other, each with an arrow; a way that has more steps than the machine has reels shows its first ones. */
    async stop(arrows: readonly number[]): Promise<void> {
      await host.animate(play(rewardReel, 'stops'), sound('MapCraze/stop'));
      if (arrows.length === 0) return; // only the reward reel has brought something
      await expandDirectionReelsTo(arrows.length);
      const shown = reels.slice(0, expanded[arrows.length] ? arrows.length : 4);
      reels.forEach((reel, i) => (reel.findAs(SpriteNode, 'arrow')!.visible = i < shown.length));
      for (const reel of shown) reel.state = 'spins';
      for (const [i, reel] of shown.entries()) {
        await host.animate(wait(i === 0 ? 420 : 190));
        reel.findAs(SpriteNode, 'arrow')!.angle = arrows[i]!;
        reel.state = 'stops';
        await host.animate(sound('MapCraze/stop'));
      }
    },
  };
}

/** What the reward reel has brought flies to the button that it is good for. */
export const mysteryRewardFlight = (
  host: Host,
  layer: SceneNode,
  holder: SceneNode,
  target: SceneNode,
  picture: string,
): Promise<unknown> =>
  host.run((me) => {
    const thing = putThing(me, layer, picture, middleIn(layer, holder));
    thing.scale = Math.min(holder.width / thing.width, holder.height / thing.height);
    return me.animate(flyTo(thing, target, 620, curves.in, { x: 0, y: -120 }));
  });
