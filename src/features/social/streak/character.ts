/** The little fire of the player's friendships. How it feels follows from the streaks. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { AnimationState, TrackEntry } from '../../../engine/skeleton/animation-state.ts';
import { SkeletonNode } from '../../../engine/skeleton/skeleton-node.ts';
import { fetchAssets, loadScene } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { stateSwitch, type Watchable } from '../../../runtime/observable.ts';
import { log } from './state.ts';

const characterAssets = 'social-streak-arena';

interface Mood {
  /** Played once, when it gets into this state. */
  readonly transition?: string;
  readonly idle: string;
}
const usualMood: Mood = { idle: 'sways' };
/** By the states that the server knows. */
const moods: Readonly<Record<string, Mood>> = {
  HAPPY: { transition: 'cheers', idle: 'dances' },
  WAITING: usualMood,
  SAD: { transition: 'shrinks', idle: 'droops' },
};

async function completes(host: Host, entry: TrackEntry): Promise<void> {
  while (!entry.isComplete) await host.delay(50);
}

async function feel(host: Host, figure: AnimationState, state: string): Promise<void> {
  const { transition, idle } = (Object.hasOwn(moods, state) && moods[state]) || usualMood;
  if (transition) await completes(host, Object.assign(figure.setAnimation(0, transition, false), { mixDuration: 0.2 }));
  Object.assign(figure.setAnimation(0, idle, true), { mixDuration: 0.2 });
}

/** Follows the state for as long as the host lives. Without its figure the place stays empty. */
export async function showCharacter(host: Host, into: SceneNode, state: Watchable<string>): Promise<void> {
  if (!(await fetchAssets(host, characterAssets))) return;
  const node = await loadScene(host, `${characterAssets}/skeleton_character.object`);
  const figure = node instanceof SkeletonNode ? node.tryGetAnimationState() : undefined;
  if (!figure) {
    node.dispose();
    return log.warn('The character of the social streak is no skeleton animation');
  }
  into.add(node);
  stateSwitch(host, state, (me, now) => feel(me, figure, now));
}
