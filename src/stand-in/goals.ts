import { Bought, hears, LevelledUp, raise, serverEvent, type Spin, Spun } from './events.ts';
import type { Part, Player } from './player.ts';

/** What a spin counts for. */
const countsOf = ({ kind, bet, win }: Spin) => ({
  spins: Number(kind === 'spin'),
  freeSpins: Number(kind === 'freeSpin'),
  bonusGames: Number(kind === 'bonus'),
  coinsBet: kind === 'spin' ? bet : 0,
  coinsWon: win,
  wins: Number(win > 0),
  bigWins: Number(win >= 10 * bet),
});

/** Any other word counts what some feature reports with `count`. */
export type Counts = keyof ReturnType<typeof countsOf> | 'levels' | 'purchases' | (string & {});

/** What a mission asks for, and how far the player is. Plain data, kept wherever the feature keeps its missions. */
export interface Goal {
  readonly counts: Counts;
  readonly target: number;
  /** Only spins in these machines count. */
  readonly machines?: readonly number[];
  readonly minBet?: number;
  /** Only spins that win so many coins at once. */
  readonly minWin?: number;
  /** Each step counts so many times, as with a booster. */
  pace?: number;
  progress: number;
}

/** `goal({ counts: 'spins', target: 50 })`; further fields, such as an id and rewards, stay with it. */
export const goal = <const G extends Omit<Goal, 'progress'>>(asked: G): G & Goal => ({ progress: 0, ...asked });
export const isReached = ({ progress, target }: Goal): boolean => progress >= target;

const Counted = serverEvent<(goal: Goal) => number>();

/** Something that missions may ask for has happened: `count(player, 'bonusesCollected')`. */
export const count = (player: Player, counts: Counts, amount = 1): void =>
  raise(player, Counted, (goal) => (goal.counts === counts ? amount : 0));

/**
 * Moves the goals on that `active` names, and says which a spin has moved, all at once; one that is reached moves no more. All are
 * in one part of the player, which is looked at with each spin and saved when a goal moves:
 * `pursues(raceOf, (player, race) => [race(player).goal], (player, [goal]) => tell(player, RaceMoved, goal))`
 */
export function pursues<P, G extends Goal>(
  partOf: Part<P>,
  active: (player: Player, look: (player: Player) => P) => readonly G[],
  moved?: (player: Player, goals: readonly [G, ...G[]]) => void,
): void {
  const look = partOf.peek as (player: Player) => P;
  hears(Counted, (player, amountFor) => {
    const goals: G[] = [];
    for (const one of active(player, look)) {
      const amount = amountFor(one) * (one.pace ?? 1);
      if (amount <= 0 || isReached(one)) continue;
      partOf.touch(player, one);
      one.progress = Math.min(one.progress + amount, one.target);
      goals.push(one);
    }
    if (goals.length > 0) moved?.(player, goals as [G, ...G[]]);
  });
}

hears(LevelledUp, (player) => count(player, 'levels'));
hears(Bought, (player) => count(player, 'purchases'));
hears(Spun, (player, spin) => {
  const amounts: Readonly<Record<string, number>> = countsOf(spin);
  raise(player, Counted, (goal) => {
    const amount = amounts[goal.counts];
    if (!amount) return 0;
    const { machines, minBet = 0, minWin = 0 } = goal;
    return spin.bet >= minBet && spin.win >= minWin && (machines?.includes(spin.machine) ?? true) ? amount : 0;
  });
});
