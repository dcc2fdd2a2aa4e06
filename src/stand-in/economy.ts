import { hours } from '../runtime/durations.ts';
import { clamp } from '../runtime/numbers.ts';

/** What a new player has, and how fast they get on. Coins that are played are points of experience. */
export const economy = {
  coins: 1_000_000,
  level: 1,
  /** Points that a level takes. */
  pointsIn: (level: number) => Math.round(20 * level ** 1.2 * 1.01 ** level) * 1000,
  /** Coins for reaching a level. */
  levelGift: (level: number) => 2500 * level,
  /** The bonus that waits in the lobby every few hours. */
  timedBonus: { coins: (level: number) => 50_000 + 5_000 * level, everyMs: hours(2) },
  /** In so many parts a bet is played, where a machine counts by them. */
  wager: 100,
  /** The bets that machines offer, and the level from which on a player may choose them. */
  bets: [
    { bet: 1000, level: 1 },
    { bet: 2000, level: 1 },
    { bet: 5000, level: 1 },
    { bet: 10_000, level: 1 },
    { bet: 20_000, level: 5 },
    { bet: 50_000, level: 10 },
    { bet: 100_000, level: 20 },
    { bet: 200_000, level: 40 },
    { bet: 300_000, level: 60 },
    { bet: 400_000, level: 80 },
    { bet: 500_000, level: 100 },
    { bet: 600_000, level: 120 },
  ],
} as const;

/** Coins that somebody of this level gets for so many dollars, before any sale. */
export const coinsFor = ({ level }: { readonly level: number }, dollars: number): number => dollars * (490_000 + 10_000 * level);

/** The same for gems, whatever the level. */
export const gemsPerDollar = 50;
/** Coins that they get for what a gem costs. */
export const coinsForGem = (player: { readonly level: number }): number => coinsFor(player, 1) / gemsPerDollar;

/** By level. */
const usualBets: number[] = [];
/** What somebody of this level plays for on average. Missions and prizes are counted in it, so that they grow with the player. */
export const usualBet = ({ level }: { readonly level: number }): number =>
  (usualBets[level] ??= economy.bets.findLast((one) => one.level <= level)!.bet / 2);

/**
 * What brings so many usual bets when it is played costs a quarter of what the store asks for these coins, or it would be the cheapest
 * way to buy some. `least` is its price where bets are still small.
 */
export const gemsFor = (player: { readonly level: number }, bets: number, least: number): number =>
  Math.max(least, Math.ceil((bets * usualBet(player)) / coinsForGem(player) / 4));
/** The same in dollars. */
export const dollarsFor = (player: { readonly level: number }, bets: number, least: number): number =>
  Math.max(least, Math.round((bets * usualBet(player)) / coinsFor(player, 4)) - 0.01);

/** How much a spin counts where players gather something by spinning: one at their usual bet counts once. */
export const spinWorth = (player: { readonly level: number }, bet: number): number => clamp(bet / usualBet(player), 0.1, 3);

/** The level that they reach with so many spins, from the start of theirs. */
export function levelAfter({ level }: { readonly level: number }, spins: number): number {
  let points = spins * usualBet({ level });
  while ((points -= economy.pointsIn(level)) >= 0) level++;
  return level;
}
