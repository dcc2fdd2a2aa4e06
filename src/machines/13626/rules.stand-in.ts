import { coinsHeld } from '../../machine/kit/coin-grab.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { bears } from './levels.ts';
import { m13626 } from './machine.ts';

/** So many bears reach the second and the third shelf. */
const [second, third] = [9, 12];
const levelFor = (held: number): 1 | 2 | 3 => (held >= third ? 3 : held >= second ? 2 : 1);
const shelf = kept('shelf', () => ({ level: 0, cells: [] as string[] }));

export const serverRules: ServerRules = {
  icons: { [bears[0]]: shareFor(6, m13626), [bears[1]]: 0, [bears[2]]: 0 },
  features: {
    // Listed after the coin grab, which has laid its bears by now.
    shelves: {
      always: (spin) => {
        const mine = shelf(spin);
        if (spin.kind !== 'respin') Object.assign(mine, { level: 0, cells: [] });
        const held = coinsHeld(spin);
        for (const [cell, coin] of Object.entries(held)) {
          if (!mine.cells.includes(cell)) coin.icon = bears[Math.max(0, mine.level - 1)]!;
          spin.set(cell, coin.icon!);
        }
        if (spin.kind !== 'respin' && !spin.state.respins.left) return;
        Object.assign(mine, { level: levelFor(Object.keys(held).length), cells: Object.keys(held) });
      },
      tell: (spin) => {
        const { level } = shelf(spin);
        if (level) spin.own['featureMode'] = { coinGrabModeId: level };
      },
    },
  },
};
