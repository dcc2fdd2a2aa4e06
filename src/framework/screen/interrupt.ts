import { type Host, perSession } from '../../runtime/host.ts';
import type { Life, Undo } from '../../runtime/life.ts';
import { type ApplicationState, canViewContextShow, IObservableViewContext } from '../feature.ts';
import { placeOf, type ViewContext } from './place.ts';

/** The most urgent first: what the player has paid for or begun, what they have won, what we want to tell or sell. */
const ranks = ['recovery', 'reward', 'news', 'offer'] as const;
export type Rank = (typeof ranks)[number];

export interface Interruption {
  readonly rank: Rank;
  /** Where the player must be; the lobby unless said. */
  readonly in?: readonly ApplicationState[];
  /** A feature shows itself for the first time. Of all that do, one has its turn each time that the player comes to the lobby. */
  readonly isIntroduction?: boolean;
}

interface Waiting {
  readonly urgency: number;
  readonly isIntroduction: boolean;
  readonly states: readonly ApplicationState[];
  readonly begin: (place: ViewContext) => void;
}

class Interruptions {
  readonly #waiting = new Set<Waiting>();
  /** Each keeps back all from its rank on, or only some of them. */
  readonly #holds = new Set<{ readonly from: number; readonly only: ReadonlySet<Waiting> | undefined }>();
  readonly #screen;
  #running: Waiting | undefined;
  #hasIntroduced = false;
  /** Where the one that runs shows its popups. */
  stage: ViewContext | undefined;

  constructor(session: Host) {
    this.#screen = session.get(IObservableViewContext);
    let leave: Undo | undefined;
    const follow = () => {
      leave?.();
      const place = this.#screen.viewContext;
      leave = place && session.on(place.contextUnlocked, () => this.#chooseSoon());
      if (this.#screen.viewContextApplicationState === 'LOBBY') this.#hasIntroduced = false;
      this.#chooseSoon();
    };
    session.on(this.#screen.viewContextChanged, follow);
    follow();
  }

  hold(life: Life, from: Rank, isForWaiting: boolean): Undo {
    const hold = { from: ranks.indexOf(from), only: isForWaiting ? new Set(this.#waiting) : undefined };
    this.#holds.add(hold);
    return life.own(() => this.#holds.delete(hold) && this.#chooseSoon());
  }

  /** The turn lasts until `life` ends. */
  turn(life: Life, { rank, in: states = ['LOBBY'], isIntroduction = false }: Interruption): Promise<ViewContext> {
    return life.wait(
      new Promise((begin) => {
        const one = { urgency: ranks.indexOf(rank), isIntroduction, states, begin };
        this.#waiting.add(one);
        life.own(() => {
          this.#waiting.delete(one);
          if (this.#running === one) this.#running = this.stage = undefined;
          this.#chooseSoon();
        });
        this.#chooseSoon();
      }),
    );
  }

  /** Not at once: all who come in the same moment, as when the lobby opens, must be there to be ranked. */
  #chooseSoon(): void {
    void Promise.resolve().then(() => this.#choose());
  }
  #choose(): void {
    const { viewContext, viewContextApplicationState: state } = this.#screen;
    if (this.#running || !canViewContextShow(this.#screen)) return;
    const isHeld = (one: Waiting) => [...this.#holds].some(({ from, only }) => one.urgency >= from && (only?.has(one) ?? true));
    const isEnough = (one: Waiting) => one.isIntroduction && this.#hasIntroduced;
    const possible = [...this.#waiting].filter((one) => one.states.includes(state!) && !isHeld(one) && !isEnough(one));
    this.#running = possible.sort((a, b) => a.urgency - b.urgency)[0];
    this.#hasIntroduced ||= this.#running?.isIntroduction ?? false;
    this.#running?.begin(viewContext!);
  }
}
const interruptions = perSession((session) => new Interruptions(session));

/**
 * Shows something that the player has not asked for: `await interrupt(host, { rank: 'reward' }, (me) => me.show(Prize, prize))`.
 * It waits until the player is in the right place, no popup is open, no reels turn and nothing more urgent waits.
 * Nothing comes between the popups of one flow. Gives nothing if the player leaves the place meanwhile.
 */
export function interrupt<R>(host: Host, how: Interruption, flow: (host: Host) => R | PromiseLike<R>): Promise<R | undefined> {
  const queue = host.get(interruptions);
  const isWithinAnother = queue.stage && placeOf(host)?.stack.includes(queue.stage);
  return host.run(async (me) => {
    if (isWithinAnother) return flow(me);
    const place = await queue.turn(me, how);
    queue.stage = await me.acquire(place.lock(me));
    return flow(me.at(queue.stage));
  });
}

/** Keeps back all interruptions, or those from a rank on, until the host ends or the answer is called. */
export const holdInterruptions = (host: Host, from: Rank = 'recovery'): Undo => host.get(interruptions).hold(host, from, false);

/** Keeps back those from a rank on that wait now, until the host ends. What comes later, such as an answer to a tap, passes them. */
export const postponeInterruptions = (host: Host, from: Rank): Undo => host.get(interruptions).hold(host, from, true);
