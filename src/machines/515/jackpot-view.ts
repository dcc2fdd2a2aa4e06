import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { set, text } from '../../machine/screen.ts';
import { commas } from '../../runtime/words.ts';
import { prizePoolOf } from './prize-pool.ts';

export const tiers = { minor: 10, major: 40, grand: 250 } as const;
export type Tier = keyof typeof tiers;
/** So many tips of the free spins win it. */
export const coinsNeeded: Readonly<Record<Tier, number>> = { minor: 3, major: 4, grand: 5 };
/** Of the progressives that count them. */
export const coinIds: Readonly<Record<Tier, number>> = { minor: 1, major: 2, grand: 3 };
export const names = Object.keys(tiers) as Tier[];

export const showCoins = (spin: Spin) =>
  names.map((tier) => set(`${tier}_jackpot_coins`, `${progressive(spin, coinIds[tier]).progress}_coins`));

/** The jackpots that have got coins. */
export const coinsWon = (spin: Spin): Tier[] =>
  names.filter((tier) => progressive(spin, coinIds[tier]).progress !== progressive(spin.before ?? spin, coinIds[tier]).progress);

/** How far each jackpot is, and what the free spins are going to pay. */
const enter = (spin: Spin) => [showCoins(spin), text('txt_win_metter', commas(prizePoolOf(spin)))];

export const jackpotView = feature({
  play: { beginFreeSpinsEntered: enter, freeSpinsRestore: enter, freeSpinsEnd: showCoins },
});
