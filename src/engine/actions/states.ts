import { logger } from '../../runtime/log.ts';
import { type Action, type Player, start, type Step } from '../../runtime/steps.ts';
import type { SceneNode } from '../nodes/node.ts';

const log = logger('States');

/** The nodes of one scene, by their place in its file. */
export interface Scene {
  readonly nodes: readonly SceneNode[];
}

/** What an animation acts on, and its loops without end: they go on beside it, and nobody waits for them. */
export interface Playing extends Player {
  readonly scene: Scene;
  readonly loops: Action[];
}

export interface State {
  readonly id: string;
  /** The node is in one state of each group. */
  readonly group: number;
  readonly animation: Step<Playing>;
  readonly duration: number;
}

/** The states of one node. Each plays its animation when it is entered, from where the last one has got. */
export class StateMachine {
  readonly #groups = new Map<number, Run>();
  #last = '';

  constructor(
    private readonly node: SceneNode,
    readonly states: ReadonlyMap<string, State>,
    private readonly scene: Scene,
  ) {}

  /** The one that was entered last. */
  get state(): string {
    return this.#last;
  }
  /** One of each group. */
  get active(): readonly string[] {
    return [...this.#groups.values()].map(({ state }) => state.id);
  }
  enter(id: string): void {
    const state = this.states.get(id);
    if (!state) return log.warn(`"${this.node.id}" has no state "${id}". It has: ${[...this.states.keys()].join(', ')}.`);
    const before = this.#groups.get(state.group);
    this.#last = id;
    if (before?.state === state && before.isLooping) return;
    before?.stop();
    const run = new Run(state, this.scene);
    this.#groups.set(state.group, run);
    if (!run.tick(0)) this.node.animate((ms) => run.tick(ms));
  }

  has(id: string): boolean {
    return this.states.has(id);
  }

  get settled(): boolean {
    return [...this.#groups.values()].every((run) => run.isSettled);
  }
  settle(): void {
    for (const run of this.#groups.values()) run.settle();
  }
}

/** Milliseconds that the animation of a state takes, without its endless loops. 0 where the node has no such state. */
export const findStateDuration = (node: SceneNode, state: string): number => node.states?.states.get(state)?.duration ?? 0;

/** One state from the moment it is entered until the next one of its group. */
class Run implements Playing {
  loops: Action[] = [];
  isSettled = false;
  #isOver = false;
  readonly #action: Action;

  constructor(
    readonly state: State,
    readonly scene: Scene,
  ) {
    this.#action = start(state.animation, this);
  }

  get isLooping(): boolean {
    return this.isSettled && this.loops.length > 0;
  }

  /** Whether nothing of it moves any more. */
  tick(ms: number): boolean {
    if (this.#isOver) return true;
    this.loops = this.loops.filter((loop) => loop.tick(ms) === false);
    this.isSettled ||= this.#action.tick(ms) !== false;
    return this.isSettled && this.loops.length === 0;
  }
  settle(): void {
    this.isSettled ||= this.#action.tick(Infinity) !== false;
  }
  stop(): void {
    this.#isOver = this.isSettled = true;
  }
  report(error: unknown): void {
    log.error(`State "${this.state.id}" has failed`, error);
  }
}
