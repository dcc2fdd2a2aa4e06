import { type Cell, cellOf, type Spin, type WinLine } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { type DrawnNumber, numbersDrawing, numbersIn } from '../../machine/kit/numbers-drawing.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';

/** In regular spins baskets win the free spins, in which they stay as wilds. In free spins plain scatters take their place. */
export const [basket, scatter] = [13, 1];
export const basketsNeeded = 3;
/** What each plain scatter adds. */
export const increase = 2;

/** Another icon takes the basket's place as that by which a line is known. */
const isBetterIcon = (current: number, candidate: number) => current === -1 || (current === basket && candidate !== basket);
const knownBy = (spin: Spin) => (line: WinLine) =>
  line.lineId > 0
    ? {
        ...line,
        iconId: line.positions
          .map((position): Cell => cellOf(position))
          .reduce((icon, cell) => (isBetterIcon(icon, iconIn(spin, cell)) ? iconIn(spin, cell) : icon), -1),
      }
    : line;
export const nameLines = (spin: Spin): Partial<Spin> => ({ lines: spin.lines.map(knownBy(spin)) });

/** What the server has drawn, and what the scatters add that are no baskets, in the order in which they lie on the reels. */
export function scatterNumbers(spin: Spin): DrawnNumber[] {
  const winning = spin.combinations.filter(({ combinationType }) => combinationType.startsWith('FreeSpin'));
  const found = [...new Set(winning.flatMap(({ positions }) => positions))].filter((cell) => iconIn(spin, cellOf(cell)) !== basket);
  const added = found.map((positionOnReels) => ({ positionOnReels, freeSpinsAmount: increase }));
  const place = ({ positionOnReels }: DrawnNumber) => {
    const { field, reel, line } = cellOf(positionOnReels);
    return 100 * field + 10 * line + reel;
  };
  return [...numbersIn(spin), ...added].sort((a, b) => place(a) - place(b));
}

export const numberScene = 'slot/popups/numbersDrawing/scene.object';
export const moreSpins = numbersDrawing({ when: ({ was }) => was === 'freeSpin', numbers: scatterNumbers, scene: numberScene });

export const stickyBaskets = stickyWilds({
  icons: [basket],
  fromTrigger: true,
  beneath: { [basket]: [8, 9, 10, 11] },
  scene: 'slot/popups/StickyScatter/scene.object',
});
