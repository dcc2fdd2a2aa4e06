import type { SceneNode } from '../../engine/nodes/node.ts';
import { isTrue, type Variables } from '../../framework/art-engine/expression.ts';
import { Veil } from '../../framework/popups/veil.ts';
import type { Host } from '../../runtime/host.ts';
import { Unreachable } from '../../runtime/server.ts';
import { Signal } from '../../runtime/signal.ts';
import type { Step } from '../../runtime/steps.ts';
import type { MiniGameRequest } from '../server.ts';
import { type ActionContext, playGroup } from './actions.ts';
import { BusyQueue } from './busy-queue.ts';
import type { MiniGameConfiguration } from './description.ts';
import type { MarkupSelection } from './input.ts';
import type { LinkedState } from './linked-states.ts';
import { formatingValue } from './markup.ts';
import { MarkupRound } from './round.ts';
import { evaluator } from './values.ts';

export interface MiniGameOptions {
  readonly request: MiniGameRequest<unknown, unknown>;
  /** What expressions read beside `preview`, `answer`, `selection` and `isRestored`. */
  readonly data?: Readonly<Record<string, unknown>>;
  /** Steps of the game's own code, which its description plays by name. */
  readonly dynamicActions?: Readonly<Record<string, Step<Host>>>;
  /** What stands beside the game and stays bright when it gets dark, such as a panel. */
  readonly footerDrawOrder?: number;
}

/**
 * A game that is told by markup: rounds that follow each other, each with a scene, states and things to touch.
 *
 *   loaded ─▶ start, or restore ─▶ ready ─▶ the player chooses ─▶ select ─▶ the server answers ─▶ answer ─▶ end
 *                                    ▲                                                              │
 *                                    └──────────────────────── not over yet ◀───────────────────────┘
 */
export class MarkupMiniGame {
  readonly onUserSelection = new Signal<MarkupSelection>();
  readonly onRoundLoaded = new Signal<MarkupRound>();
  readonly onRoundReady = new Signal<MarkupRound>();
  readonly onGameEnded = new Signal();
  readonly #queue = new BusyQueue<() => Promise<void>>();
  readonly #known: Record<string, unknown>;
  readonly #rounds: MarkupRound[];
  /** Over, but still to be seen below a popup. */
  #delayed: MarkupRound[] = [];
  #dim: Veil | undefined;

  constructor(
    readonly host: Host,
    readonly root: SceneNode,
    private readonly configuration: MiniGameConfiguration,
    readonly options: MiniGameOptions,
  ) {
    this.#known = { ...options.data };
    this.#dim = new Veil(root.game);
    this.#rounds = configuration.rounds.map((description) => new MarkupRound(this, description));
    for (const round of this.#rounds) round.onEnded.add(this.onRoundEnded);
    host.own(() => this.clearGameResources());
  }

  readonly variables: Variables = (name) => (Object.hasOwn(this.#known, name) ? this.#known[name] : undefined);
  readonly evaluator = evaluator(this.variables);
  /** `answer` is the newest that the server has said of the game. */
  know(values: Readonly<Record<string, unknown>>): void {
    Object.assign(this.#known, values);
  }
  holds(expression: string): boolean {
    return isTrue(this.evaluator.eval(expression));
  }

  /** Plays all rounds and gives the last answer. */
  async play(): Promise<unknown> {
    await this.preview();
    const rounds = this.#rounds.slice();
    for (const [i, round] of rounds.entries()) {
      if (!this.holds(round.description.when)) continue;
      const next = rounds.slice(i + 1).find(({ description }) => this.holds(description.when));
      if (next?.type === 'POPUP') this.#delayed.push(round);
      await round.play();
    }
    this.onGameEnded.emit();
    return this.#known['answer'];
  }

  /** Asks how the game stands, at its beginning and whenever an answer was lost. */
  async preview(): Promise<void> {
    const preview = await this.host.wait(this.options.request.startMiniGameRequest());
    if (preview === undefined) throw new Unreachable('Nobody tells how the game stands.');
    this.know({ preview, answer: preview });
  }

  /** Plays a state of the description, when whatever plays now is over. */
  show(state: string | LinkedState | undefined, context: Pick<ActionContext, 'root' | 'resources'>): Promise<void> {
    const { groups = [] } = (typeof state === 'string' ? this.configuration.states.get(formatingValue(state)) : state) ?? {};
    const around = { ...context, evaluator: this.evaluator, dynamicActions: this.options.dynamicActions ?? {} };
    return this.#inTurn(() => this.host.animate(groups.map((group) => playGroup(group, around))));
  }
  #inTurn(step: () => Promise<void>): Promise<void> {
    return new Promise((done, fail) => {
      const run = () =>
        step()
          .then(done, fail)
          .finally(() => this.#queue.proceed()?.());
      void this.#queue.proceed(run)?.();
    });
  }

  /** While it is locked, fingers reach nothing of it. */
  lockGame(isLocked: boolean): void {
    this.root.enabled = !isLocked;
  }

  /** Darkens what lies below the footer. */
  dimScene(parent: SceneNode, isDim: boolean, fade = 0.5): void {
    const dim = this.#dim;
    if (!dim) return;
    if (!isDim) return void (dim.parent === parent && dim.remove());
    Object.assign(dim, { alpha: fade, order: (this.options.footerDrawOrder ?? 0) - 1 });
    parent.add(dim);
  }

  readonly onRoundEnded = (round: MarkupRound): void => {
    this.lockGame(false);
    round.stop();
    if (this.#delayed.includes(round)) return;
    round.clear();
    const isAbove = round.type === 'POPUP' && !round.jump;
    for (const below of isAbove ? this.#delayed.slice(0, -1) : this.#delayed) below.clear();
    this.#delayed = [];
  };

  clearGameResources(): void {
    this.#queue.clear();
    for (const round of this.#rounds) {
      round.stop();
      round.clear();
    }
    this.#rounds.length = 0;
    this.#delayed = [];
    this.#dim?.dispose();
    this.#dim = undefined;
  }
}
