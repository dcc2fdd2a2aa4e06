import { cellOf, type Change, keyOf } from '../../machine/answer.ts';
import { boardsOfType } from '../../machine/kit/coin-grab-types.stand-in.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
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
/** Each of three reels must show one, and the others never do. */
const scatterShare = 0.047;
/** So many scatters come as a gong. */
const gongChance = 0.3;
const isInMiddle = (cell: string) => middleReels.some((reel) => reel === cellOf(cell).reel);

export const serverRules: ServerRules = {
  opening: { cashIconReelInfos: [{ iconId: coin, multipliers: [1] }] },
  icons: {
    [scatter]: scatterShare,
    [coin]: shareFor(needs, m520),
    ...Object.fromEntries([...fastCashIconIndexes.slice(1), gongScatter].map((icon) => [icon, 0])),
  },
  features: {
    // Listed before the free spins, which count what is left.
    coinGlow: {
      always: (spin) => {
        if (!spin.turnsReels) return;
        for (const cell of spin.find(scatter, gongScatter))
          if (!isInMiddle(cell)) spin.setAny(cell);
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
        const over = spin.changes.filter(isGrown).map(({ position }) => position);
        const hasGrown = (field: number, reel: number) => over.some((cell) => cell.field === field && cell.reel === reel);
        const told = new Set(over.map(keyOf));
        const wilds = columnsIn(spin)
          .flat()
          .filter((cell) => hasGrown(cell.field, cell.reel) && !told.has(keyOf(cell)));
        spin.changes.forEach((change, i) => isGrown(change) && (spin.changes[i] = { ...change, toIcon: grownInto }));
        // The wild itself is told, too.
        spin.changes.push(...wilds.map((position): Change => ({ by: 'iconReplacer', position, fromIcon: wild, toIcon: grownInto })));
        spin.fields.forEach((grid, field) => {
          spin.fields[field] = grid.map((lines, reel) => (hasGrown(field, reel) ? lines.map(() => grownInto) : lines));
        });
      },
    },
  },
};
