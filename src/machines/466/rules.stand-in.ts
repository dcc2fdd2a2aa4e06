import { cellOf, type WinLine } from '../../machine/answer.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { freeSpinFields } from './flowerbeds.ts';
import { dew } from './machine.ts';

/** What is of gold on each bed pays twice. */
const goldOn: Readonly<Record<number, readonly number[]>> = { 1: [2, 3, 4, 5, 6], 2: [2, 3, 4], 3: [2, 3], 4: [2] };
const beds = kept('beds', () => ({ spins: {} as Record<number, number>, won: {} as Record<number, number> }));

type Series = Pick<ServerSpin, 'state'>;
const played = ({ state: { freeSpins } }: Series) => freeSpins.total - freeSpins.left;
const isOpen = (series: Series, field: number) => played(series) < (beds(series).spins[field] ?? 0);
const fieldOf = ({ positions }: WinLine) => cellOf(positions[0]!).field;

/** The first bed blooms until the end, each of the others withers sooner. More free spins are for those that are still open. */
function sow(spin: ServerSpin): void {
  const { freeSpinsWon: won, state } = spin;
  if (!won) return;
  const mine = beds(spin);
  if (state.freeSpins.total > won) {
    for (const field of freeSpinFields) if (field === 1 || (mine.spins[field] ?? 0) >= played(spin)) mine.spins[field]! += won;
    return;
  }
  const spins = freeSpinFields.map((_, i) => Math.max(2, won - 2 * i - (i && spin.random.next(2))));
  Object.assign(mine, { won: {}, spins: Object.fromEntries(freeSpinFields.map((field, i) => [field, spins[i]!])) });
}

function reap(spin: ServerSpin): void {
  if (spin.kind !== 'freeSpin') return;
  spin.multiplyLines((line) => (goldOn[fieldOf(line)]?.includes(line.iconId) ? 2 : 1));
  const { won } = beds(spin);
  let rest = spin.won;
  for (const line of spin.lines) {
    won[fieldOf(line)] = (won[fieldOf(line)] ?? 0) + line.winAmount;
    rest -= line.winAmount;
  }
  won[1] = (won[1] ?? 0) + rest; // what no line has brought
}

export const serverRules: ServerRules = {
  plays: (next, state) => (next === 'freeSpin' ? freeSpinFields.filter((field) => isOpen({ state }, field)) : [0]),
  features: {
    dew: {
      deals: {
        morningDew: (spin) => {
          meterOfBet('dew')(spin).level = 29;
          spin.put(dew, 1);
        },
      },
    },
    goldenIcons: {
      tell: ({ states, state }) => {
        if (!state.freeSpins.total) return;
        for (const field of freeSpinFields)
          states.push({ featureType: 'GOLDEN_ICONS', featureId: field - 1, values: { ICONS: goldOn[field]! } });
      },
    },
    flowerbeds: {
      always: sow,
      afterWins: reap,
      tell: (spin) => {
        if (!spin.state.freeSpins.total) return;
        const { spins, won } = beds(spin);
        for (const field of freeSpinFields)
          spin.progressive(field, {
            PROGRESS: Math.min(played(spin), spins[field] ?? 0),
            PROGRESS_SIZE: spins[field] ?? 0,
            PRIZE_POOL: won[field] ?? 0,
            IS_NEXT_ACTIVE: isOpen(spin, field),
          });
      },
    },
  },
};
