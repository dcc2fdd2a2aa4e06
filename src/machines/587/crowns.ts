import { areaOf, cellOf, cells, type Grid, keyOf, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { range } from '../../runtime/numbers.ts';

export type CrownSize = 'Big' | 'Medium' | 'Small';
export interface Crown {
  readonly size: CrownSize;
  /** Its upper left cell. */
  readonly head: string;
}
/** What lies in all cells of one, and how many reels and lines that are. */
export const crownIcons: Readonly<Record<CrownSize, number>> = { Big: 22, Medium: 23, Small: 24 };
const extent: Readonly<Record<CrownSize, readonly [reels: number, lines: number]>> = { Big: [5, 3], Medium: [3, 3], Small: [2, 2] };

const crown = (size: CrownSize, head: string): Crown => ({ size, head });
const nothing = -1;

/** How crowns can land. The first that fits is it: two small ones are more than one of them. */
export const megaCrownOutcomes: readonly (readonly Crown[])[] = [
  [crown('Big', 'P_0_0')],
  [crown('Medium', 'P_0_0')],
  [crown('Small', 'P_0_0'), crown('Small', 'P_3_1')],
  [crown('Small', 'P_0_0')],
  [crown('Medium', 'P_1_0')],
  [crown('Small', 'P_1_1')],
  [crown('Small', 'P_3_1')],
];

/** For `stops` and `opening`: beneath a great crown there is nothing to be seen. */
export const withoutCrownIcons = (icons: Grid): Grid =>
  icons.map((lines) => lines.map((icon) => (Object.values(crownIcons).includes(icon) ? nothing : icon)));

export const cellsOf = ({ size, head }: Crown): string[] => {
  const [{ reel, line }, [reels, lines]] = [cellOf(head), extent[size]];
  return range(reels).flatMap((across) => range(lines).map((down) => keyOf({ reel: reel + across, line: line + down })));
};
export const areaOfCrown = (each: Crown): string => areaOf(cellsOf(each).map(cellOf));

export const megaCrownOutcome = (icons: Readonly<Record<string, number>>): readonly Crown[] =>
  megaCrownOutcomes.find((outcome) => outcome.every(({ size, head }) => icons[head] === crownIcons[size])) ?? [];

export const crownsOn = (spin: Pick<Spin, 'fields' | 'playing'>): readonly Crown[] =>
  megaCrownOutcome(
    Object.fromEntries(cells(spin, ...Object.values(crownIcons)).map((cell) => [keyOf({ ...cell, field: 0 }), iconIn(spin, cell)])),
  );
