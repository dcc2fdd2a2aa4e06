import { clock, countdown } from '../../runtime/clock.ts';
import type { Life } from '../../runtime/life.ts';
import { Signal } from '../../runtime/signal.ts';
import type { FindResult, MinigameState, StoryAnswer } from './server.ts';

export interface Story {
  readonly storyId: string;
  readonly itemsFound: number;
  readonly itemsTotal: number;
  readonly cycleNumber: number;
}

export interface RoundEnd {
  readonly roundReward: { readonly basePrize: number; readonly bonusByTime: number };
  /** As the server tells it after this round. */
  readonly story: Story;
}

export const isSolved = ({ itemsFound, itemsTotal }: Story): boolean => itemsTotal > 0 && itemsFound >= itemsTotal;

/** The case that this round belongs to. With the last round of one, a server may tell of the next. */
export const caseOf = ({ story }: RoundEnd, known: Story): Story =>
  known.itemsTotal > 0 && story.cycleNumber > known.cycleNumber ? { ...known, itemsFound: known.itemsTotal } : story;

/** Nothing while the round goes on. */
export function roundEndOf({ storyResult, roundResult }: FindResult): RoundEnd | undefined {
  if (!storyResult || !roundResult) return undefined;
  const { foundItemsCount: itemsFound, totalItemsCount: itemsTotal, cycleNumber } = storyResult;
  return {
    roundReward: { basePrize: roundResult.miniGameBasePrize, bonusByTime: roundResult.timeBonus },
    story: { storyId: '', itemsFound, itemsTotal, cycleNumber },
  };
}

export const storyOf = ({ storyId, foundItemsCount, totalItemsCount, cycleNumber }: StoryAnswer): Story => ({
  storyId,
  itemsFound: foundItemsCount,
  itemsTotal: totalItemsCount,
  cycleNumber,
});

const nothing: MinigameState = { roundId: '', hints: 0, items: [], status: 'WAITING', timeLeft: 0 };

/** One round, as it is played here. Without an answer of the server there is nothing to find in it. */
export class Round {
  readonly itemFound = new Signal<string>();
  readonly roundCompleted = new Signal();
  readonly timeIsUp = new Signal();
  readonly timeTick = new Signal<number>();
  readonly id;
  readonly status;
  readonly items: readonly string[];
  hintsCount: number;
  /** Comes with the server's answer for the last thing. */
  end: RoundEnd | undefined;
  readonly #found;
  #isRunning;
  #left: number;
  #endsAt: number;

  constructor({ roundId, hints, items, status, timeLeft }: MinigameState = nothing) {
    this.id = roundId;
    this.status = status;
    this.items = items.map(({ id }) => id);
    this.hintsCount = hints;
    this.#found = new Set(items.flatMap(({ id, found }) => (found ? id : [])));
    this.#isRunning = status === 'RUNNING';
    this.#left = timeLeft;
    this.#endsAt = clock.now() + timeLeft;
  }

  get itemsToFind(): readonly string[] {
    return this.items.filter((id) => !this.#found.has(id));
  }
  get foundItems(): readonly string[] {
    return this.items.filter((id) => this.#found.has(id));
  }
  get isCompleted(): boolean {
    return this.items.length > 0 && this.itemsToFind.length === 0;
  }
  /** Milliseconds. */
  get timeLeft(): number {
    return this.#isRunning ? Math.max(0, this.#endsAt - clock.now()) : this.#left;
  }

  /** The server lets a round that stood still go on. */
  resume({ timeLeft, hints }: { readonly timeLeft: number; readonly hints: number }): void {
    this.#left = timeLeft;
    this.hintsCount = hints;
  }

  /** For a round that stands still. */
  addTime(ms: number): void {
    this.#left += ms;
  }

  /** Counts down until the time is up, everything is found, or the life ends. */
  run(life: Life, timeLeft = this.timeLeft): void {
    this.#isRunning = true;
    this.#endsAt = clock.now() + timeLeft;
    const running = life.child();
    running.on(this.roundCompleted, () => running.end());
    running.own(() => {
      this.#left = this.timeLeft;
      this.#isRunning = false;
    });
    countdown(running, {
      to: () => this.#endsAt,
      tick: (left) => this.timeTick.emit(left),
      done: () => {
        running.end();
        this.timeIsUp.emit();
      },
    });
  }

  /** False for what isn't looked for, or has been found: two quick taps find one thing. */
  find(id: string): boolean {
    if (!this.itemsToFind.includes(id)) return false;
    this.#found.add(id);
    this.itemFound.emit(id);
    if (this.isCompleted) this.roundCompleted.emit();
    return true;
  }
}
