import { background } from '../../../../assets/draw/background.ts';
import { GOLD, label } from '../../../../assets/draw/letters.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { painted } from '../../../../assets/draw/scenery/painter.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, lin, path, type Svg, within } from '../../../../assets/draw/svg.ts';
import type { Face } from '../../../../assets/faces/face.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';
import { art, type Drawings, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';

const soft = { over: 0, maxScale: 1 };

/** The open sea: its horizon lies in the middle, so that a ship there sails on the water. */
const waves = painted((p) => [
  p.heavens(0.2, 0.2, 44, 3),
  p.ridge(0.5, 14, '#3ca888', 0.6),
  p.water(0.52),
  p.ridge(0.64, 7, '#22a4e4', 0, 9),
  p.ridge(0.8, 10, '#1484cc', 0, 6),
]);
function sea(light: Face['light'], rank: number, width: number, height: number): Svg {
  const theme = themeOf({ machine: 60 + rank, scenery: 'beach', light, frame: 'brass' });
  const all = box(0, 0, width, height);
  return within(all, path(all, { fill: lin(theme.sky) }), waves(theme, width, height));
}

/** From the smallest ship to the largest, with a name that needs no translation, and the water on which it sails. */
const ships: readonly { readonly ship: string; readonly name: string; readonly light: Face['light'] }[] = [
  { ship: 'canoe', name: 'TIKI', light: 'mint afternoon' },
  { ship: 'sailboat', name: 'BRISE', light: 'turquoise noon' },
  { ship: 'speedboat', name: 'TURBO', light: 'clear azure' },
  { ship: 'motor-boat', name: 'RIVIERA', light: 'yellow sunrise' },
  { ship: 'ferry', name: 'ATLANTIC', light: 'rose afternoon' },
  { ship: 'passenger-ship', name: 'ROYAL', light: 'violet night' },
];

const nameSize = [360, 74] as const;
const name = (text: string): Svg => label(text, nameSize[0] / 2, 56, 58, { fill: GOLD });

const benefitsSize = [360, 92] as const;
/** How many more coins the prizes bring. The smallest ship brings the usual ones. */
const benefits = (rank: number): Svg =>
  rank === 0 ? at(142, 8, 0.3, noto('coin')) : at(70, 8, 0.3, noto('coin')) + label(`+${rank * 10}%`, 226, 44, 54);

const pageSize = [760, 400] as const;
function page(rank: number): Svg {
  const { ship, name: text, light } = ships[rank]!;
  return sea(light, rank, ...pageSize) + at(250, 60, 1, noto(ship)) + at(200, 12, 1, name(text)) + at(200, 306, 1, benefits(rank));
}

const rankPictures = (rank: number): Drawings => {
  const { ship, name: text, light } = ships[rank]!;
  return {
    [`ship${rank}`]: icon(ship, 220),
    [`sea${rank}`]: drawing(560, 400, () => sea(light, rank, 560, 400), soft),
    [`name${rank}`]: drawing(...nameSize, () => name(text)),
    [`benefits${rank}`]: drawing(...benefitsSize, () => benefits(rank)),
    [`page${rank}`]: drawing(...pageSize, () => page(rank), soft),
  };
};

/** Two boats side by side before the finish. */
const race = (): Svg =>
  at(150, 6, 0.4, noto('chequered-flag')) + at(-4, 76, 0.62, noto('sailboat', 160)) + at(96, 92, 0.64, noto('sailboat'));

export default [
  art('Clans/ClanDash', {
    pictures: {
      bay: drawing(
        700,
        740,
        () => background(themeOf({ machine: 31, scenery: 'harbour', light: 'turquoise noon', frame: 'brass' }), 700, 740),
        soft,
      ),
      race: symbolDrawing(240, race),
      badge: icon('sports-medal', 96),
      star: icon('star', 64),
      spins: icon('slot-machine', 96),
      wins: icon('trophy', 96),
      bigWins: icon('party-popper', 96),
      freeSpins: icon('ferris-wheel', 96),
      levels: icon('glowing-star', 96),
      anchor: icon('anchor', 200),
      stopwatch: icon('stopwatch', 200),
      crown: icon('crown', 200),
      flag: icon('chequered-flag', 200),
      compass: icon('compass', 200),
    },
  }),
  art('Clans/Ranks', { pictures: Object.assign({}, ...ships.map((_, rank) => rankPictures(rank))) as Drawings }),
];
