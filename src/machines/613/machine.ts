import type { Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { range } from '../../runtime/numbers.ts';
import { goldenKettle, goldenMode, goldenStart, level, withGoldenScatters } from './golden-scatter.ts';
import { goldenStrips, looksLike, stackFrame, withStacks } from './stacks.ts';

/** Scatters that pay anywhere are not shown as wins of their own. */
const withoutScatterPays = (spin: Spin): Partial<Spin> => ({
  combinations: spin.combinations.filter(({ combinationType }) => combinationType !== 'ScatterPay'),
  lines: spin.lines.filter(({ combinationType }) => combinationType !== 'ScatterPay'),
});

/** Kettles over a fire: one cooks stacks of symbols, the golden one jackpots. */
export const m613 = machine(613, {
  fields: [{ reels: 5, rows: 3, lines: 25 }],
  icons: { paying: range(10).map((i) => 3 + i) },
  looksLike,
  converters: [level.keep, withoutScatterPays],
  strips: [withGoldenScatters],
  stripsOnAnswer: [goldenStrips],
  stops: [withStacks],
  opening: [withStacks],
  marks: { stacks: stackFrame },
  panel: { welcome: 'machine_lines_to_win' },
  features: {
    cookedStacks: {},
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    goldenKettle,
    freeSpins: freeSpins({
      count: 10,
      modes: [0, goldenMode],
      start: (mode) => (mode === goldenMode ? goldenStart : 'slot/popups/freespins/start@.object'),
    }),
    megaWin: megaWin(),
  },
});

export const m635 = machine(635, m613);
