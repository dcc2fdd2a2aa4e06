import { darker, hueOf, lighter, type Tones } from '../colours.ts';
import { type Setting, textPath } from '../letters.ts';
import { bevel, shadow } from '../light.ts';
import { ink, lin, line, path, within } from '../svg.ts';
import type { Light } from '../theme.ts';

/** A card's rank as a fat glossy letter. */
const rank =
  (letter: string, tones: Tones, { size = 250, y = 130, ...setting }: Setting & { size?: number; y?: number } = {}) =>
  () => {
    const d = textPath(letter, 128, y, size, { max: 196, ...setting });
    return (
      ink(d, 30, { filter: shadow(5, 4, 0.45) }) +
      line(d, lin([lighter(tones[0], 0.75), lighter(tones[1], 0.35), tones[1]]), 17, { filter: bevel(2, tones[2], 0.7) }) +
      path(d, { fill: darker(tones[2], 0.4), stroke: darker(tones[2], 0.4), 'stroke-width': 3, 'stroke-linejoin': 'round' }) +
      path(d, { fill: lin(tones), filter: bevel(5, tones[2], 0.85, 0.5) }) +
      within(
        d,
        path('M0 0H256V112C180 140 80 118 0 146z', {
          fill: lin([
            ['#fff', 0, 0.55],
            ['#fff', 1, 0.1],
          ]),
        }),
      )
    );
  };

const red: Tones = ['#ffb08a', '#f5402a', '#930f1c'];
const purple: Tones = ['#d9a8ff', '#9440f0', '#451094'];
const pink: Tones = ['#ffa4ec', '#ea34b6', '#84086e'];
const blue: Tones = ['#86e0ff', '#1f8df5', '#0b3aa0'];
const green: Tones = ['#7dffb0', '#12b76a', '#04603f'];
/** Any two of them can be told apart. */
const allTones: readonly Tones[] = [
  red,
  ['#ffd08a', '#ff8a14', '#a83c04'],
  ['#fff49a', '#f8c818', '#a86a04'],
  ['#dcff8a', '#7ccc1c', '#34700c'],
  green,
  ['#9afff4', '#14c0cc', '#06607c'],
  blue,
  ['#b0b8ff', '#4c50e8', '#201c8c'],
  purple,
  pink,
];

const ranksIn = ([ace, king, queen, jack, ten]: readonly Tones[]) => ({
  ten: rank('10', ten!, { spacing: -6 }),
  jack: rank('J', jack!),
  queen: rank('Q', queen!, { size: 214, y: 112 }),
  king: rank('K', king!),
  ace: rank('A', ace!),
});
export const ranks = ranksIn([red, purple, pink, blue, green]);

/** In the colours of a machine: the ace in its accent, the others in the four that are nearest to its panels. */
export function ranksOf({ accent, panel }: Light): typeof ranks {
  const nearest = (colour: string) => {
    const distance = ([, full]: Tones) => 180 - Math.abs(Math.abs(hueOf(full) - hueOf(colour)) - 180);
    return allTones.toSorted((a, b) => distance(a) - distance(b));
  };
  const ace = nearest(accent)[0]!;
  return ranksIn([ace, ...nearest(panel[0]).filter((tones) => tones !== ace)]);
}
