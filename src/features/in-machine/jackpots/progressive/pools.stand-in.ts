/** The money of the shared jackpots. Whoever wins a pool empties it in the same transaction, so nobody else can win the same coins. */

import type { JackpotKind, JackpotPoolType } from '../../../../machine/progressive-jackpot/api.ts';
import { clock } from '../../../../runtime/clock.ts';
import { sum } from '../../../../runtime/numbers.ts';
import { economy } from '../../../../stand-in/economy.ts';
import { shared } from '../../../../stand-in/people.ts';
import type { Person } from '../../../../stand-in/player.ts';
import { residents, seeded } from '../../../../stand-in/residents.ts';
import { hours, minutes } from '../../../../stand-in/time.ts';

/** How a pool begins anew, the part of every bet that goes into it, and the lowest bet that can win it. */
interface Rules {
  readonly seed: number;
  readonly share: number;
  readonly betFrom: number;
}
export const poolRules: Readonly<Record<JackpotPoolType, Rules>> = {
  MINOR: { seed: 250_000, share: 0.004, betFrom: 1000 },
  MAJOR: { seed: 1_500_000, share: 0.003, betFrom: 5000 },
  GRAND: { seed: 12_000_000, share: 0.002, betFrom: 20_000 },
  SUPER: { seed: 100_000_000, share: 0.001, betFrom: 50_000 },
};

interface JackpotRules {
  readonly id: number;
  readonly kind: JackpotKind;
  readonly name: string;
  readonly machines: readonly number[];
  readonly pools: readonly JackpotPoolType[];
}
/** None of these machines has jackpots of its own: two plates that say GRAND would only confuse. */
export const jackpots: readonly JackpotRules[] = [
  { id: 1, kind: 'SUPER', name: 'Crown Jackpots', machines: [434, 468, 305, 40], pools: ['MINOR', 'MAJOR', 'GRAND', 'SUPER'] },
  { id: 2, kind: 'LINKED', name: 'Harbour Link', machines: [418, 516, 596, 501], pools: ['MINOR', 'MAJOR', 'GRAND'] },
  { id: 3, kind: 'LINKED', name: 'Limelight Link', machines: [423], pools: ['MAJOR', 'GRAND', 'SUPER'] },
];
export const jackpotOn = (machine: number): JackpotRules | undefined => jackpots.find(({ machines }) => machines.includes(machine));

/** One in ten residents plays at a jackpot's machines, each a spin in four seconds. */
const residentBetsPerSecond = sum(residents.map(({ level }) => economy.bets.findLast((bet) => bet.level <= level)!.bet)) / 10 / 4;
/** After a win everybody sees for so long who has won. */
export const closedMs = minutes(1);
/** So many pictures there are in "Jackpot/Avatars". */
const avatars = 12;
/** Nobody remembers who has won before that. */
const memoryMs = hours(12);

interface PoolWinner extends Pick<Person, 'id' | 'name'> {
  readonly avatar: number;
  readonly amount: number;
  readonly timestamp: number;
}
interface PoolState {
  /** Coins in it at `since`. */
  amount: number;
  since: number;
  /** When a resident wins it, unless a player is faster. */
  fallsAt: number;
  round: number;
  winner?: PoolWinner;
}

/** Coins that residents put into such a pool in a second. */
export const growthOf = (type: JackpotPoolType): number => residentBetsPerSecond * poolRules[type].share;
/** So long the residents take to bring as much as the seed: about half of what is won has come from players. */
const usualMs = (type: JackpotPoolType) => (1000 * poolRules[type].seed) / growthOf(type);

function begin(jackpot: number, type: JackpotPoolType, round: number, since: number): PoolState {
  const chance = seeded('jackpot falls', jackpot, type, round);
  const fallsAt = since + closedMs + usualMs(type) * (0.4 + 1.2 * chance.nextDouble());
  return { amount: poolRules[type].seed, since, fallsAt, round };
}

const statesOf = shared('progressive jackpots', (): Record<string, PoolState> => ({}));

/** Coins in the pool at that time. */
export const amountIn = ({ amount, since }: PoolState, type: JackpotPoolType, time = clock.now()): number =>
  amount + (growthOf(type) * Math.max(0, time - since)) / 1000;

export const isClosed = ({ winner }: PoolState, time = clock.now()): boolean => winner !== undefined && time - winner.timestamp < closedMs;

function fall(jackpot: number, type: JackpotPoolType, state: PoolState, { id, name }: Person, timestamp: number): PoolState {
  const winner = { id, name, avatar: id % avatars, amount: Math.floor(amountIn(state, type, timestamp)), timestamp };
  return (statesOf()[`${jackpot} ${type}`] = { ...begin(jackpot, type, state.round + 1, timestamp), winner });
}

/** Residents have played for a while before the first player comes, here more and there less. */
const headStart = (key: string) => 0.1 + 0.8 * seeded('jackpot begins', key).nextDouble();

/** The pool as it is now, after all that residents have won of it. */
export function poolOf(jackpot: number, type: JackpotPoolType): PoolState {
  const [key, now] = [`${jackpot} ${type}`, clock.now()];
  let state = (statesOf()[key] ??= begin(jackpot, type, 0, now - headStart(key) * usualMs(type)));
  if (state.fallsAt < now - memoryMs) state = statesOf()[key] = begin(jackpot, type, state.round + 1, now - memoryMs);
  while (state.fallsAt <= now) {
    const winner = seeded('jackpot winner', key, state.round).pick(residents)!;
    state = fall(jackpot, type, state, winner, state.fallsAt);
  }
  return state;
}

export function contribute(jackpot: JackpotRules, bet: number): void {
  for (const type of jackpot.pools) poolOf(jackpot.id, type).amount += bet * poolRules[type].share;
}

/** Empties the pool for this player. Nothing while it is closed: somebody has been faster. */
export function takePool(player: Person, jackpot: number, type: JackpotPoolType): number | undefined {
  const state = poolOf(jackpot, type);
  return isClosed(state) ? undefined : fall(jackpot, type, state, player, clock.now()).winner!.amount;
}
