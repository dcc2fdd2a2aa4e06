import { type Coins, coinsHeld, multiplyCoins } from '../../machine/kit/coin-grab.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { sum } from '../../runtime/numbers.ts';
import { blueFlash } from './special-icons.ts';

const [chance, most] = [0.1, 3]; // in a respin, and at once
const multipliers: readonly (readonly [by: number, weight: number])[] = [
  [2, 6],
  [3, 3],
  [5, 1],
];

const flashes = kept('flashes', () => ({ byCell: {} as Record<string, number>, isSure: false }));
/** By how much they multiply together: ×2 and ×3 make ×5. */
const multiplierOf = (byCell: Readonly<Record<string, number>>) => sum(Object.values(byCell));

/** Like a new photo, it brings all tries back. */
function land(spin: ServerSpin, coins: Coins): void {
  const mine = flashes(spin);
  const { respins } = spin.state;
  const free = spin.cells.filter((cell) => !(cell in coins));
  const count = Object.keys(mine.byCell).length;
  const lands = spin.random.chance(chance) || (mine.isSure && count < 2);
  if (!lands || count >= most || free.length < 2) return;
  const cell = spin.random.pick(free)!;
  coins[cell] = { bets: 0, extra: 'flash', icon: blueFlash };
  spin.set(cell, blueFlash);
  mine.byCell[cell] = spin.random.weighted(multipliers);
  respins.left = respins.total;
}

export const serverRules: ServerRules = {
  features: {
    // Listed after the coin grab, whose respin has been played by now.
    specialIcons: {
      always: (spin) => {
        const mine = flashes(spin);
        if (spin.kind === 'spin') mine.byCell = {};
        if (spin.kind !== 'respin') return;
        if (spin.state.respins.left > 0) return land(spin, coinsHeld(spin));
        multiplyCoins(spin, Math.max(1, multiplierOf(mine.byCell)));
        mine.isSure = false;
      },
      tell: (spin) => {
        const { byCell } = flashes(spin);
        const told = Object.entries(byCell).map(([position, value]) => ({ type: 'blueMultiplier', position, value }));
        spin.values = [...spin.values, ...told];
        spin.own['multiplier'] = { value: multiplierOf(byCell) };
      },
      deals: {
        blueFlashes: (spin) => {
          flashes(spin).isSure = true;
          spin.rulebook.deals['coinGrab']!(spin);
        },
      },
    },
  },
};
