/*
 * Merges the drawing tables into one lookup from symbol name to drawing function, in two steps:
 * the shared set first, then the themed sets on top of it. Spreading works by key, so if two
 * tables used the same name, the later spread would replace the earlier without an error.
 */
import { candySymbols } from './symbols/candy.ts';
import { castleSymbols } from './symbols/castle.ts';
import { caveSymbols } from './symbols/cave.ts';
import { citySymbols } from './symbols/city.ts';
import { classics } from './symbols/classics.ts';
import { desertSymbols } from './symbols/desert.ts';
import { fruit } from './symbols/fruit.ts';
import { gems } from './symbols/gems.ts';
import { iceSymbols } from './symbols/ice.ts';
import { jackpots } from './symbols/jackpots.ts';
import { jungleSymbols } from './symbols/jungle.ts';
import { meadowSymbols } from './symbols/meadow.ts';
import { oceanSymbols } from './symbols/ocean.ts';
import { door } from './symbols/props.ts';
import { ranks } from './symbols/ranks.ts';
import { specials } from './symbols/specials.ts';
import { stageSymbols } from './symbols/stage.ts';

/** Symbols that stand on the reels of any machine. */
export const commonSymbols = { ...fruit, ...classics, ...gems, ...ranks, ...specials, ...jackpots, door };

/** Everything that can stand on reels, each on a field of 256 × 256. */
export const symbols = {
  ...commonSymbols,
  ...candySymbols,
  ...castleSymbols,
  ...caveSymbols,
  ...citySymbols,
  ...desertSymbols,
  ...iceSymbols,
  ...jungleSymbols,
  ...meadowSymbols,
  ...oceanSymbols,
  ...stageSymbols,
};
/**
 * Derived from the merged object, so a drawing added to a table joins this union by itself. Typing
 * a table as a record with string keys would widen the union to plain strings.
 */
export type SymbolName = keyof typeof symbols;
