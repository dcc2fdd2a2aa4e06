import { logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import type { SceneNode } from '../nodes/node.ts';
import { Playback } from './playback.ts';
import type { State, StateChart, StateEvent, Transition } from './state-chart.ts';
import type { Scene, Timeline } from './timeline.ts';

const log = logger('States');

/** A state of one node, for those who want to know of it. */
export interface WatchedState {
  readonly id: string;
  readonly entered: Signal;
  /** `done` comes when its animation has played to the end, and not when another state cuts it short. */
  readonly enterAction: { readonly durationInMilliseconds: number; readonly done: Signal };
}

/** A state from the moment a transition to it begins until one leads out of it. */
class Active {
  status: 'Entering' | 'Entered' | 'Exited' = 'Entering';
  children: readonly Active[] = [];
  transition: Playback | undefined;
  entering: Playback | undefined;
  entered: Playback | undefined;

  constructor(readonly state: State) {}

  get isSettled(): boolean {
    const isPlaying = this.transition?.isSettled === false || this.entering?.isSettled === false || this.entered?.isSettled === false;
    return !isPlaying && this.children.every(({ isSettled }) => isSettled);
  }
  /** With an id, only that state and those in it. */
  settle(id?: string): void {
    const isMeant = id === undefined || id === this.state.id;
    if (isMeant) for (const part of ['entering', 'transition', 'entered'] as const) this[part]?.tick(Infinity);
    for (const child of this.children) child.settle(isMeant ? undefined : id);
  }
  exit(): void {
    this.status = 'Exited';
    for (const child of this.children) child.exit();
    this.transition?.interrupt();
    this.entering?.interrupt();
    this.entered?.interrupt();
  }
  get ids(): string[] {
    return [...(this.state.id ? [this.state.id] : []), ...this.children.flatMap(({ ids }) => ids)];
  }
}

/**
 * The states of one node. Each plays its animation from where the last one has got.
 *
 *   source ──event──▶ exit ─▶ target is entering, the transition's action plays ─▶ entered ─▶ its first child
 */
export class StateMachine {
  readonly #root: Active;
  #last = '';
  #watched: Map<State, WatchedState> | undefined;

  constructor(
    private readonly node: SceneNode,
    private readonly chart: StateChart,
    private readonly scene: Scene,
  ) {
    this.#root = new Active(chart.root);
  }

  /** Enters the states in which the scene opens, unless an event has come before. */
  start(): void {
    this.#enter(this.#root);
  }

  /** The one that was entered last. */
  get state(): string {
    return this.#last;
  }
  /** All in which the node is, outer ones first. */
  get active(): readonly string[] {
    return this.#root.ids;
  }
  /** Whether any state listens for this event. */
  has(event: string): boolean {
    return this.chart.events.has(event);
  }
  findStateById(id: string): WatchedState | undefined {
    const state = this.chart.byId.get(id);
    if (!state) return undefined;
    const watched = (this.#watched ??= new Map<State, WatchedState>());
    const enterAction = { durationInMilliseconds: state.enterAction.duration, done: new Signal() };
    return watched.get(state) ?? watched.set(state, { id, entered: new Signal(), enterAction }).get(state);
  }

  /** Events are named after the states that they lead to. */
  sendEvent(name: string, ...parameters: readonly unknown[]): void {
    if (this.has(name)) this.hear({ name, parameters });
    else log.warn(`"${this.node.id}" has no state "${name}". It has: ${[...this.chart.events].join(', ')}.`);
  }
  hear(event: StateEvent): void {
    this.start();
    this.#dispatch(this.#root, event);
  }

  get settled(): boolean {
    return this.#root.isSettled;
  }
  /** Jumps to the end of what plays in this state, or in all. */
  settle(id?: string): void {
    this.#root.settle(id);
  }

  /** Inner states come first. Answers whether a transition has fired. */
  #dispatch(parent: Active, event: StateEvent): boolean {
    const { isParallel, transitions } = parent.state;
    if (!isParallel) {
      const [child] = parent.children;
      if (child && this.#dispatch(child, event)) return true;
      const transition = transitions.find(({ source, test }) => (!source || source === child?.state) && test(event));
      if (transition) this.#fire(transition, parent, child);
      return transition !== undefined;
    }
    let hasFired = false;
    for (const child of parent.children) {
      if (child.status === 'Exited') break; // by what an earlier one has set off
      const isTaken = this.#dispatch(child, event);
      const again = !isTaken && transitions.find(({ source, target, test }) => target === child.state && source === target && test(event));
      if (again) this.#fire(again, parent, child);
      hasFired ||= isTaken || Boolean(again);
    }
    return hasFired;
  }

  #fire({ source, target, action }: Transition, parent: Active, child: Active | undefined): void {
    this.#last = target.id;
    if (source === target) {
      // The state stays; only the transition's own action starts again.
      child!.transition?.interrupt();
      this.#enter(child!);
      if (action) this.#play(child!, 'transition', action);
      return;
    }
    if (child?.state === target && child.entered?.isLooping) return;
    const next = new Active(target);
    parent.children = [next];
    child?.exit();
    this.#begin(next, action);
  }

  #begin(next: Active, action?: Timeline): void {
    if (next.state.enteringAction) this.#play(next, 'entering', next.state.enteringAction);
    if (action) this.#play(next, 'transition', action, () => this.#enter(next));
    else this.#enter(next);
  }

  #enter(active: Active): void {
    if (active.status !== 'Entering') return;
    const { state } = active;
    active.status = 'Entered';
    this.#last = state.id || this.#last;
    const inner = state.isParallel ? state.children : state.children.filter(({ first }) => first).slice(0, 1);
    const children = (active.children = inner.map((child) => new Active(child)));
    for (const child of children) if (!child.state.id) this.#begin(child); // mere groups, which its own action may need
    this.#watched?.get(state)?.entered.emit();
    if (state.id) this.#playEntered(active);
    for (const child of children) if (child.state.id) this.#begin(child);
  }

  /** Whoever sends an event begins to wait for `done` only after that, so what is done at once is told with the next frame. */
  #playEntered(active: Active): void {
    const { state } = active;
    const tell = () => this.#watched?.get(state)?.enterAction.done.emit();
    let hasBegun = false;
    this.#play(active, 'entered', state.enterAction, () => (hasBegun ? tell() : this.node.game.nextFrame(tell)));
    hasBegun = true;
  }

  #play(active: Active, as: 'transition' | 'entering' | 'entered', timeline: Timeline, done?: () => void): void {
    if (active.status !== 'Exited') (active[as] = new Playback(this.node, timeline, this.scene, done)).play();
  }
}

/** Milliseconds that the animation of a state takes, without its endless loops. 0 where the node has no such state. */
export const findStateDuration = (node: SceneNode, state: string): number =>
  node.states?.findStateById(state)?.enterAction.durationInMilliseconds ?? 0;
