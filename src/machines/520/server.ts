import { cellOf, type Change } from '../../machine/answer.ts';
import { boardsOfType } from '../../machine/kit/coin-grab-types.server.ts';
import { shareFor } from '../../machine/server/reels.ts';
import type { ServerRules } from '../../machine/server/rules.ts';
import { temples } from './gong.ts';
import {
  coin,
  fastCashIconIndexes,
  gongScatter,
  iconIndexFastCashJackpots,
  middleReels,
  scatter,
  wild,
  wildIconBgExpandedIndex,
  wildIconFsExpandedIndex,
} from './icons.ts';
import { m520 } from './machine.ts';

const needs = 6;
/** So many scatters come as a gong. */
const gongChance = 0.3;
const isInMiddle = (cell: string) => middleReels.some((reel) => reel === cellOf(cell).reel);

export const serverRules: ServerRules = {
  opening: { cashIconReelInfos: [{ iconId: coin, multipliers: [1] }] },
  icons: { [coin]: shareFor(needs, m520), ...Object.fromEntries([...fastCashIconIndexes.slice(1), gongScatter].map((icon) => [icon, 0])) },
  features: {
    // Listed before the free spins, which count what is left.
    coinGlow: {
      always: (spin) => {
        if (spin.kind !== 'spin' && spin.kind !== 'freeSpin') return;
        for (const cell of spin.find(scatter, gongScatter))
          if (!isInMiddle(cell)) spin.set(cell, spin.random.pick(spin.rulebook.paying)!);
          else if (spin.random.chance(gongChance)) spin.set(cell, gongScatter);
      },
    },
    temples: {
      ...boardsOfType({ types: temples, kinds: { bets: { [coin]: 1 }, jackpots: iconIndexFastCashJackpots }, needs }),
    },
    freeSpins: {
      deals: {
        freeSpins: (spin) => {
          for (const reel of middleReels) spin.grid[reel]![spin.random.next(3)] = scatter;
        },
      },
    },
    // Last of all: wilds that have grown have icons of their own.
    megaWin: {
      tell: (spin) => {
        const grownInto = spin.state.freeSpins.total > 0 ? wildIconFsExpandedIndex : wildIconBgExpandedIndex;
        const isGrown = ({ by, toIcon }: Change) => by === 'iconReplacer' && toIcon === wild;
        for (const { position } of spin.changes.filter(isGrown)) {
          const grid = spin.fields[position.field]!;
          spin.fields[position.field] = grid.map((lines, reel) =>
            reel === position.reel ? lines.map((icon, line) => (line === position.line ? grownInto : icon)) : lines,
          );
        }
        spin.changes.forEach((change, i) => isGrown(change) && (spin.changes[i] = { ...change, toIcon: grownInto }));
      },
    },
  },
};
