import { type Coins, coinsHeld, onWire, playOnBoards } from '../../machine/kit/coin-grab.stand-in.ts';
import { onBoards } from '../../machine/kit/coins.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { pearl, shell } from './machine.ts';
import { type CoinGrabMode, coinGrabModes, isJackpotCoinGrabMode, isTwoArrayCoinGrabMode, nameOfMode, reelEnginesOf } from './modes.ts';

const needs = 5;
const chanceOfJackpot = 0.12; // for each pearl
const jackpots = Object.entries(usualTiers).map(([jackpot, bets]) => [{ jackpot, bets }, bets ** -1.3] as const);

const arrays = kept('arrays', () => ({ mode: 'NO_CG_MODE' as CoinGrabMode, seen: [] as string[] }));
const ordered = new WeakMap<ServerSpin, CoinGrabMode>();

/** In a jackpot mode all coins are pearls. */
function dress(spin: ServerSpin, coins: Coins): void {
  const mine = arrays(spin);
  const isJackpot = isJackpotCoinGrabMode(mine.mode);
  for (const [cell, coin] of Object.entries(coins)) {
    const icon = isJackpot ? pearl : shell;
    const isFresh = !mine.seen.includes(cell);
    const carries = isJackpot && isFresh && spin.state.respins.left > 0 && spin.random.chance(chanceOfJackpot);
    coins[cell] = { ...coin, ...(carries && spin.random.weighted(jackpots)), icon };
    spin.set(cell, icon);
  }
  mine.seen = Object.keys(coins);
  spin.values = onWire(coins);
}

const grab =
  (mode: CoinGrabMode): Deal =>
  (spin) => {
    ordered.set(spin, mode);
    for (const cell of spin.random.sample(spin.cells, needs)) spin.set(cell, shell);
  };

export const serverRules: ServerRules = {
  features: {
    // Listed after the coin grab, which has begun by now.
    arrays: {
      always: (spin) => {
        const mine = arrays(spin);
        if (spin.kind === 'bonus') return;
        if (spin.kind !== 'respin') {
          const hasBegun = spin.state.respins.left > 0;
          const drawn = () => spin.random.weighted(coinGrabModes.map((mode) => [mode, isTwoArrayCoinGrabMode(mode) ? 1 : 3]));
          Object.assign(mine, { mode: hasBegun ? (ordered.get(spin) ?? drawn()) : 'NO_CG_MODE', seen: [] });
          if (hasBegun) playOnBoards(spin, reelEnginesOf(mine.mode));
        } else {
          // What has come from the first reels is not new on the arrays.
          const places = reelEnginesOf(mine.mode);
          mine.seen = mine.seen.flatMap((cell) => onBoards(cell, { field: places }, places));
        }
        dress(spin, coinsHeld(spin));
      },
      tell: (spin) => void (spin.own['featureMode'] = { name: nameOfMode(arrays(spin).mode) }),
      deals: Object.fromEntries(coinGrabModes.map((mode) => [mode, grab(mode)])),
    },
  },
};
