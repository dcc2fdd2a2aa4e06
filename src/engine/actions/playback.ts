import { logger } from '../../runtime/log.ts';
import type { Action } from '../../runtime/steps.ts';
import type { SceneNode } from '../nodes/node.ts';
import { isOver, type Playhead, type Playing, type Scene, type Timeline } from './timeline.ts';

const log = logger('Actions');

interface Loop {
  readonly rounds: Timeline;
  readonly head: Playhead;
  time: number;
}

/** A timeline that is being played for a node, with the loops that it has begun. */
export class Playback implements Playing {
  /** It has played to its end, or was stopped. Its loops may go on. */
  isSettled = false;
  #isStopped = false;
  #time = 0;
  #loops: Loop[] = [];
  readonly #head: Playhead;

  constructor(
    private readonly node: SceneNode,
    private readonly timeline: Timeline,
    readonly scene: Scene,
    private readonly done?: () => void,
  ) {
    this.#head = timeline.start(this);
  }

  /** Shows its first moment, and goes on with the node's time. */
  play(): void {
    if (!this.tick(0)) this.node.animate((ms) => !this.#isUnseen && this.tick(ms));
  }
  /** What moves without end rests while it lies in something that isn't shown. It may hide its own node, and bring it back. */
  get #isUnseen(): boolean {
    return this.isLooping && !this.#isStopped && this.node.parent?.row === 0;
  }

  get isLooping(): boolean {
    return this.isSettled && this.#loops.length > 0;
  }
  loop(rounds: Timeline): void {
    const head = rounds.start(this);
    this.#loops = [...this.#loops.filter((loop) => loop.rounds !== rounds), { rounds, head, time: 0 }];
    head.seek(0);
  }

  /** Whether nothing of it moves any more. With `Infinity` it jumps to its end. */
  tick(ms: number): boolean {
    if (this.#isStopped) return true;
    const wasSettled = this.isSettled;
    try {
      if (ms < Infinity) for (const loop of this.#loops) loop.head.seek((loop.time += ms));
      if (!this.isSettled) this.#head.seek((this.#time += ms));
      this.isSettled ||= isOver(this.timeline, this.#head, this.#time);
    } catch (error) {
      log.error(`An animation of "${this.node.id}" has failed`, error);
      this.isSettled = true;
      this.#loops = [];
    }
    if (this.isSettled && !wasSettled && !this.#isStopped) this.done?.();
    return this.isSettled && this.#loops.length === 0;
  }

  /** Everything stays where it has got to. */
  interrupt(): void {
    if (this.#isStopped) return;
    const heads = [...(this.isSettled ? [] : [this.#head]), ...this.#loops.map(({ head }) => head)];
    this.#isStopped = this.isSettled = true;
    for (const head of heads) head.interrupt?.();
  }
}

/** An action that a scene gives a node under a name. It is a step: `host.animate(node.actions?.get('flip'))`. */
export type NamedAction = (() => Action) & { readonly durationInMilliseconds: number };

/** Its loops go on with the node, until it is played again. */
export function namedAction(node: SceneNode, timeline: Timeline, scene: Scene): NamedAction {
  let last: Playback | undefined;
  const step = (): Action => {
    last?.interrupt();
    const playback = (last = new Playback(node, timeline, scene, () => playback.isLooping && playback.play()));
    return { tick: (ms) => playback.tick(ms) || playback.isSettled };
  };
  return Object.assign(step, { durationInMilliseconds: timeline.duration });
}
