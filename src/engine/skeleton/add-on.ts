/** Loaded by the first scene that has a skeleton. */

import { type Animations, registerBuilder } from '../actions/animations.ts';
import { empty, type Timeline } from '../actions/timeline.ts';
import type { ActionRecord } from '../scenes/file.ts';
import { isKind, registerKinds } from '../scenes/kinds.ts';
import type { AnimationState, TrackEntry } from './animation-state.ts';
import { SkeletonFormatNode, SkeletonNode } from './skeleton-node.ts';

type SkeletonAction = Extract<ActionRecord, { track: number }>;

/** An empty name is the empty animation. */
function begin({ kind, name, track, loop, ...times }: SkeletonAction, state: AnimationState): TrackEntry {
  // Records count milliseconds and the animation state seconds, so 250 becomes 0.25.
  const [mixDuration, delay] = [times.mixDuration / 1000, times.delay / 1000];
  const isSet = kind === 'setSkeletonAnimation';
  // This must come before the lookup by name, which throws for a name that the skeleton doesn't
  // have.
  if (!name) return isSet ? state.setEmptyAnimation(track, mixDuration) : state.addEmptyAnimation(track, mixDuration, delay);
  // The entry is already on its track when it gets its mix. That is early enough, since queueing
  // looks only at the delay and the mix is first read by a later `update` or `apply`.
  return Object.assign(isSet ? state.setAnimation(track, name, loop) : state.addAnimation(track, name, loop, delay), { mixDuration });
}

/** It lasts until its animation has played; a loop until another has taken its place. */
function buildAnimationAction(record: SkeletonAction, all: Animations, index: number): Timeline {
  const target = all.targetOf(index);
  if (!target || !isKind(target.kind, SkeletonNode)) return empty(record.duration);
  return {
    duration: record.duration,
    work: 1,
    isOpenEnded: true,
    start({ scene }) {
      let begun: { readonly entry: TrackEntry | undefined } | undefined;
      return {
        seek(ms) {
          if (begun || ms < 0) return;
          const state = (scene.nodes[target.node] as SkeletonNode).tryGetAnimationState();
          begun = { entry: state && begin(record, state) };
        },
        // `begun` wraps the entry so that "not begun yet" differs from "begun on a node without a
        // figure", which is over at once. A loop can't go by `isComplete`, which turns true after
        // its first round, so it waits until the entry loses its animation.
        isOver: () => !!begun && (!begun.entry || (begun.entry.loop ? !begun.entry.animation : begun.entry.isComplete)),
      };
    },
  };
}

registerKinds({ skeleton: SkeletonNode, skeletonFormat: SkeletonFormatNode });
registerBuilder('setSkeletonAnimation', buildAnimationAction);
registerBuilder('addSkeletonAnimation', buildAnimationAction);
