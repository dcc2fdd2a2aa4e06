import { keyOf } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { wholeFieldOf } from '../../machine/wire/whole-field.ts';
import { modes } from './vip.ts';

const marks = kept('vip wilds', () => ({ multipliers: {} as Record<string, number> }));
const wild = 0;

export const serverRules: ServerRules = {
  features: {
    hatBoxes: {
      always: (spin) => {
        const held = new Set(spin.changes.map(({ position }) => keyOf(position)));
        const fresh = spin.kind === 'freeSpin' ? spin.find(wild).filter((cell) => !held.has(cell)) : [];
        const indexOf = (cell: string) => wholeFieldOf(spin.rulebook.machine).decodeIconIndex(cell)!;
        const values = fresh.map((cell) => ({ position: indexOf(cell), fromIcon: wild, toIcon: wild }));
        if (values.length > 0) spin.trigger('VIP_STICKY_WILDS_REPLACEMENT', 'CHANGE_ICON', values, { targetType: 'VIEW_REELS' });
      },
    },
    vipWilds: {
      always: (spin) => {
        const mine = marks(spin);
        if (spin.kind === 'spin') mine.multipliers = {};
        if (spin.kind !== 'freeSpin' || spin.state.freeSpins.mode !== modes.VIP) return;
        for (const cell of spin.find(wild)) mine.multipliers[cell] ??= 2 + spin.random.next(2);
      },
      afterWins: (spin) => {
        const { multipliers } = marks(spin);
        if (spin.kind === 'freeSpin')
          spin.multiplyLines(({ positions }) => Math.max(1, ...positions.map((cell) => multipliers[cell] ?? 1)));
      },
      tell: (spin) => {
        const { freeSpins } = spin.state;
        const { multipliers } = marks(spin);
        // This machine's server calls the modes by name.
        if (freeSpins.total) spin.own['freeSpinMode'] = { mode: freeSpins.mode === modes.VIP ? 'VIP' : 'REGULAR' };
        spin.own['multiplierReplacement'] = Object.fromEntries(Object.entries(multipliers).map(([cell, by]) => [`F_0.${cell}`, by]));
      },
    },
  },
};
