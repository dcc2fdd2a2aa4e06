import type { BetInfo } from '../../machine/api.ts';
import { timeText } from '../../runtime/clock.ts';
import { clamp } from '../../runtime/numbers.ts';
import type { MachineProgress } from './server.ts';

type Bets = Pick<MachineProgress, 'betRanges' | 'betPerSpinPrediction' | 'betIndicatorMax'>;

/** Whether spins at this bet can bring things: any range that begins at or below it may. */
export const isEligible = ({ betRanges }: Pick<Bets, 'betRanges'>, totalBet: number): boolean =>
  betRanges.some(({ from, probability }) => from <= totalBet && probability > 0);

/** How full the indicator is, from 0 to 100: half at the bet that we expect of the player, and full at the highest that counts. */
export function getProgressAmount({ totalBet }: Pick<BetInfo, 'totalBet'>, bets: Bets): number {
  if (!isEligible(bets, totalBet)) return 0;
  const [half, most] = [bets.betPerSpinPrediction, bets.betIndicatorMax];
  if (totalBet >= most) return 100;
  const part = totalBet <= half ? (0.5 * totalBet) / half : 0.5 + (0.5 * (totalBet - half)) / (most - half);
  return Math.round(100 * clamp(part, 0, 1));
}

type Item = MachineProgress['toCollectItems'][number];
export const foundItemsAmount = (items: readonly Item[]): number => items.filter(({ collected }) => collected).length;
export const areAllCollected = (items: readonly Item[]): boolean => items.length > 0 && items.every(({ collected }) => collected);
/** Those that spins have brought since. */
export const newItems = (before: readonly Item[], now: readonly Item[]): readonly Item[] =>
  now.filter(({ id, collected, found }) => collected && !found && before.some((one) => one.id === id && !one.collected));

/** What the slots show next: things that are still looked for stay where they are, and others take the place of the found ones. */
export function fillSlots(slots: readonly (string | undefined)[], toFind: readonly string[]): (string | undefined)[] {
  const next = toFind.filter((id) => !slots.includes(id));
  return slots.map((id) => (id !== undefined && toFind.includes(id) ? id : next.shift()));
}

/** "01:05"; a second that has begun does not count any more. */
export const formatRoundTime = (ms: number): string => timeText(Math.trunc(ms / 1000) * 1000, { timeFormat: 'mm:ss' });

/** Somebody who taps everywhere finds everything: so many misses within some time are too many. */
export class MissClicks {
  #misses: number[] = [];

  constructor(
    private readonly most: number,
    private readonly intervalMs: number,
  ) {}

  /** True when it was one too many. Then they are counted anew. */
  miss(now: number): boolean {
    this.#misses = [...this.#misses.filter((time) => now - time <= this.intervalMs), now];
    const isTooMany = this.#misses.length >= this.most;
    if (isTooMany) this.#misses = [];
    return isTooMany;
  }
}

const highlightEveryMs = 3000;

/** Things that a hint has shown, and when they shone last. */
export class HintHighlights {
  readonly #last = new Map<string, number>();

  handle(id: string, now: number): void {
    this.#last.set(id, now);
  }
  stopHandling(id: string): void {
    this.#last.delete(id);
  }
  reset(): void {
    this.#last.clear();
  }
  /** Those that should shine again. From now on they count as shown. */
  due(now: number): string[] {
    const due = [...this.#last].flatMap(([id, last]) => (now - last > highlightEveryMs ? id : []));
    for (const id of due) this.#last.set(id, now);
    return due;
  }
}
