import { candySymbols } from './symbols/candy.ts';
import { castleSymbols } from './symbols/castle.ts';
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
import { ranks } from './symbols/ranks.ts';
import { specials } from './symbols/specials.ts';

/** Symbols that only one kind of world has, the most valued one first. */
export const worldSymbols = {
  city: citySymbols,
  ocean: oceanSymbols,
  desert: desertSymbols,
  candy: candySymbols,
  jungle: jungleSymbols,
  ice: iceSymbols,
  meadow: meadowSymbols,
  castle: castleSymbols,
};
/** Symbols that stand on the reels of any machine. */
export const commonSymbols = { ...fruit, ...classics, ...gems, ...ranks, ...specials, ...jackpots };

/** Everything that can stand on reels, each on a field of 256 × 256. */
export const symbols = {
  ...commonSymbols,
  ...candySymbols,
  ...castleSymbols,
  ...citySymbols,
  ...desertSymbols,
  ...iceSymbols,
  ...jungleSymbols,
  ...meadowSymbols,
  ...oceanSymbols,
};
export type SymbolName = keyof typeof symbols;
