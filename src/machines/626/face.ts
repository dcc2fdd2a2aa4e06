import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { line, path, type Svg, within } from '../../../assets/draw/svg.ts';
import { chest } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';

/** A mountain railway from the front. Below its window there is room for a number. */
const train =
  ([light, full, dark]: Tones) =>
  (): Svg => {
    const glass = 'M62 66Q66 44 92 42H164Q190 44 194 66L198 116H58z';
    return (
      line('M42 240L74 206M214 240L182 206', '#6c7488', 13) +
      solid([
        { d: 'M40 66Q44 18 128 16Q212 18 216 66L228 196Q226 222 200 222H56Q30 222 28 196z', c: [light, full, dark], soft: 11 },
        { d: 'M30 150H226L228 192Q226 222 200 222H56Q30 222 28 192z', c: ['#fffdf0', '#ffe8a8', '#d8a040'], seam: 6, soft: 6 },
        { d: glass, c: ['#dff6ff', '#6ab8e8', '#1c4c84'], seam: 7, soft: 6 },
      ]) +
      within(glass, path('M50 120L112 30H146L84 120z', { fill: '#ffffff', opacity: 0.5 })) +
      line('M128 44V116', INK, 6) +
      [60, 196].map((x) => path(oval(x, 136, 13), { fill: '#fff6b0', stroke: INK, 'stroke-width': 6 })).join('') +
      path(box(108, 22, 40, 12, 5), { fill: '#fff6b0', stroke: INK, 'stroke-width': 5 }) +
      glint(200, 58, 20)
    );
  };

const rollingStock = {
  'blue-train': train(['#9ad4ff', '#2478e0', '#0c2c84']),
  'green-train': train(['#c4f89a', '#38ac3c', '#0c5424']),
  trunk: (): Svg => chest(false, ['#ff9a6a', '#b83c2c', '#5c1014']),
};

/** What has fallen on a symbol: a cap on its upper edge, and a drift at its foot. */
const snow = (): Svg =>
  solid([
    {
      d: 'M30 58Q22 26 58 24Q76 4 110 14Q140 0 166 16Q200 8 210 30Q234 40 220 64Q204 78 190 62Q176 82 158 64Q140 92 118 66Q100 80 86 64Q70 84 54 66Q40 74 30 58z',
      c: ['#ffffff', '#eaf6ff', '#a8cdf0'],
      soft: 7,
    },
    {
      d: 'M26 214Q30 190 62 192Q84 176 112 192Q142 184 164 196Q206 186 224 214Q126 226 26 214z',
      c: ['#ffffff', '#eaf6ff', '#a8cdf0'],
      soft: 7,
    },
  ]);

export default [
  {
    machine: 626,
    name: 'Viaduct Line',
    level: 5,
    scenery: 'alps',
    light: 'green summer noon',
    frame: 'brass',
    symbols: ['train', 'railway-car', 'luggage', 'cow', 'own:bell'],
    tune: { beatsAMinute: 120, root: 60, scale: 'major', lead: 'mallet', beat: 'hand', seed: 626 },
    moreSymbols: rollingStock,
  },
  {
    machine: 675,
    name: 'Snowbound Crossing',
    level: 107,
    scenery: 'alps',
    light: 'blue winter',
    frame: 'timber',
    symbols: ['aerial-tramway', 'train', 'skis', 'fondue', 'snowflake'],
    tune: { beatsAMinute: 112, root: 65, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 675 },
    moreSymbols: rollingStock,
    pictures: { snow: drawing(250, 230, snow) },
  },
] satisfies Face[];
