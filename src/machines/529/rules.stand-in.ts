import { keyOf } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { isPlain, orFreeSpins } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { anyCash, anyPrize, cashBets, cashIcons, jackpotIcons, jackpotTiers, tiers } from './icons.ts';

const chanceOfCash = 0.06;
const chanceOfNudge = 0.12; // of free spins
const cash = cashIcons.map((icon): [number, number] => [icon, 1 / cashBets[icon]!]);
/** Of the spins with cash; the higher, the rarer. */
const prizes = [...cash, ...Object.entries(jackpotIcons).map(([icon, tier]): [number, number] => [Number(icon), 0.09 / tiers[tier]])];
const allIcons = [anyCash, anyPrize, ...cashIcons, ...Object.keys(jackpotIcons).map(Number)];

const nudges = kept('nudges', () => ({ isPromised: false }));

/** The icon is still above its reel when that stops. */
function nudge(spin: ServerSpin, icon: number): void {
  const reel = spin.random.next(spin.grid.length);
  const before = [...spin.grid[reel]!];
  const column = before.map((_, line) => keyOf({ reel, line }));
  if (!column.every((cell) => isPlain(spin, cell))) return;
  column.forEach((cell, line) => spin.change(cell, line ? before[line - 1]! : icon));
  nudges(spin).isPromised = false;
}

export const serverRules: ServerRules = {
  opening: { cashIconReelInfos: cashIcons.map((iconId) => ({ iconId, multipliers: [cashBets[iconId]] })) },
  icons: Object.fromEntries(allIcons.map((icon) => [icon, 0])),
  configs: jackpotTiers.map((tier, featureId) => ({ featureType: 'JACKPOT', featureId, values: { multiplier: [tiers[tier]] } })),
  features: {
    cashIcons: {
      always: (spin) => {
        const { kind, random, deal, rulebook } = spin;
        if (!spin.turnsReels) return;
        if (!deal && random.chance(chanceOfCash))
          for (const cell of random.sample(
            spin.cells.filter((each) => isPlain(spin, each)),
            1 + random.next(3),
          ))
            spin.set(cell, random.weighted(prizes));
        if (kind === 'freeSpin' && (nudges(spin).isPromised || (!deal && random.chance(chanceOfNudge)))) nudge(spin, random.weighted(cash));
        for (const cell of spin.find(...allIcons)) {
          const icon = spin.iconAt(cell);
          if (icon in jackpotIcons) winJackpot(spin, jackpotIcons[icon]!);
          else if (icon in cashBets) spin.pay(cashBets[icon]!);
          else spin.set(cell, rulebook.paying.at(-1)!);
        }
      },
      deals: {
        cashIcons: ({ grid }) => cashIcons.slice(0, 3).forEach((icon, i) => (grid[2 * i]![i] = icon)),
        jackpotIcons: ({ grid }) => [24, 25, 28].forEach((icon, i) => (grid[i + 1]![i] = icon)),
        nudgedReel: (spin) => {
          orFreeSpins({ during: ['freeSpin'] })(spin);
          nudges(spin).isPromised = true;
        },
      },
    },
  },
};
