import { iconsOf } from '../../machine/machine.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { m381, nightScatter } from './machine.ts';
import { stacksIn, wildMultipliers } from './stack-wilds.ts';

const guests = Object.keys(wildMultipliers).map(Number);

/** Wilds never begin a win, so nobody sits down on the first reel, nor on the last. */
const seat =
  (count: number): Deal =>
  ({ grid, random }) => {
    for (const reel of random.sample([1, 2, 3], count)) grid[reel]!.fill(random.pick(guests)!);
  };

function invite(spin: ServerSpin): void {
  if (spin.kind !== 'spin' || spin.deal || !spin.random.chance(0.01)) return;
  seat(spin.random.chance(0.2) ? 2 : 1)(spin);
}

export const serverRules: ServerRules = {
  icons: { 2: 0.05 },
  features: {
    stackWilds: {
      always: invite,
      afterWins: (spin) => {
        const { multiplier } = stacksIn(spin);
        if (multiplier > 1) spin.multiplyLines(() => multiplier);
      },
      deals: { wildReel: seat(1), wildReels: seat(2) },
    },
    nightScatters: {
      always: (spin) => {
        if (spin.kind === 'freeSpin') for (const cell of spin.find(iconsOf(m381).scatter)) spin.set(cell, nightScatter);
      },
    },
  },
};
