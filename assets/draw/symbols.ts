import { classics } from './symbols/classics.ts';
import { fruit } from './symbols/fruit.ts';
import { gems } from './symbols/gems.ts';
import { jackpots } from './symbols/jackpots.ts';
import { ranks } from './symbols/ranks.ts';
import { specials } from './symbols/specials.ts';

/** Everything that can stand on reels, each on a field of 256 × 256. */
export const symbols = { ...fruit, ...classics, ...gems, ...ranks, ...specials, ...jackpots };
export type SymbolName = keyof typeof symbols;
