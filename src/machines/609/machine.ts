import { type Grid, keyOf } from '../../machine/answer.ts';
import { firstTimePopup } from '../../machine/kit/first-time-popup.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, type Tiers, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { sprinkled } from '../../machine/kit/strips.ts';
import { linesOf, machine, type Recipe } from '../../machine/machine.ts';
import { wonOnLines } from '../../machine/steps/win-lines.ts';
import { bingoCard, cardOf } from './bingo-card.ts';
import { balls, columns, freeSpace, inactive, rows } from './hall.ts';
import { anticipatedCells, landings, reelHighlight } from './landings.ts';
import { multiplierOf, wildMultipliers } from './wild-multipliers.ts';

interface Options {
  readonly tiers?: Tiers;
  /** How dark the hall gets behind a jackpot. */
  readonly popupsFadeCoefficient: number;
  readonly spins: number;
}

const field = { reels: columns, rows, independent: true, still: { [keyOf(inactive)]: freeSpace } };
/** None runs through the reel that doesn't turn. */
const lines = (linesOf({ id: 0, fields: [{ ...field, lines: 30 }] }) as readonly (readonly number[])[])
  .filter((line) => line[inactive.reel] !== inactive.line)
  .slice(0, 20);

/** Nothing turns in the middle: it is the free space of the card. */
const withFreeSpace = (icons: Grid): Grid =>
  icons.map((lines, reel) => (reel === inactive.reel ? lines.with(inactive.line, freeSpace) : lines));

/** Some of the fifteen numbers that belong to the column. */
const numbersIn = (column: number) => [3, 7, 8, 12, 15].map((number) => String(15 * column + number));

/** A bingo hall: every cell is a reel, and the balls that land mark the same place on the player's card. */
const bingoHall = ({ tiers = usualTiers, popupsFadeCoefficient, spins }: Options): Recipe => ({
  fields: [field],
  lines,
  wildIcons: Object.keys(multiplierOf).map(Number),
  pictures: {
    [freeSpace]: 'free-space',
    ...Object.fromEntries(balls.map((icon, column) => [icon, `ball-${column}`])),
    ...Object.fromEntries(Object.entries(multiplierOf).map(([icon, by]) => [icon, `wild-${by}`])),
  },
  opening: [withFreeSpace],
  strips: balls.map((ball, column) => sprinkled(ball, 6, { reels: [column] })),
  anticipation: [{ icons: [], needs: 0, cells: anticipatedCells }],
  marks: Object.fromEntries(balls.map((icon, column) => [`numbers_${column}`, captions({ icons: [icon], fakes: numbersIn(column) })])),
  disableWatermarkOnReels: true,
  panel: { linesWin: (spin) => wonOnLines(spin, cardOf(spin).bingoWinAmount) },
  features: {
    reelHighlight,
    landings,
    wildMultipliers,
    bingoCard,
    jackpots: jackpots(tiers, { fadeCoefficient: popupsFadeCoefficient }),
    freeSpins: freeSpins({ count: spins }),
    megaWin: megaWin(undefined, (spin) => wonOnLines(spin, cardOf(spin).bingoWinAmount)),
    hints: firstTimePopup({ pages: ['machine_bingo_hint_0', 'machine_bingo_hint_1'] }),
  },
});

export const m609 = machine(609, bingoHall({ popupsFadeCoefficient: 0.7, spins: 8 }));

export const m632 = machine(
  632,
  bingoHall({ tiers: { mini: 15, minor: 40, major: 150, grand: 800 }, popupsFadeCoefficient: 0.85, spins: 10 }),
);
