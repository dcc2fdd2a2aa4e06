/** A big glass with a gold lid, on a field of 260 × 300. Its coins lie between its back and its front. */
import { COLOURS } from '../../../../assets/draw/colours.ts';
import { GOLD } from '../../../../assets/draw/letters.ts';
import { bevel, glint, shadow } from '../../../../assets/draw/light.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, ink, lin, line, path, rad, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { coin, lying } from '../../../../assets/draw/treasure.ts';

const glass = 'M62 62H198C204 92 240 104 244 142V252Q244 288 208 288H52Q16 288 16 252V142C20 104 56 92 62 62z';

const back = (): Svg =>
  ink(glass, 14, { filter: shadow(8, 8, 0.5) }) + path(glass, { fill: rad(['#b8f0ff', '#4aa8f0', '#2450c0'], [0.45, 0.4, 0.7]) });

/** So many layers of them, as they have fallen. */
function coins(layers: number): Svg {
  const chance = random(4);
  const layer = (level: number) =>
    each(5, (i) => {
      const x = 26 + i * 47 + (level % 2) * 22 + chance() * 8;
      const y = 280 - level * 19 - (level / layers) * 22 * Math.cos((x - 130) / 70) + chance() * 6;
      return chance() < 0.24 ? coin(x, y - 4, 25) : turn(chance() * 44 - 22, x, y, lying(x, y, 29));
    });
  return within(glass, path(box(0, 296 - layers * 19, 260, 300), { fill: '#a85406' }), each(layers, layer));
}

const bow = (): Svg =>
  solid(
    [
      { d: box(54, 64, 152, 16, 8), c: COLOURS.red.slice(0, 3), soft: 2 },
      { d: 'M178 74L160 118L176 112L184 126zM182 74L200 122L206 106L222 110z', c: COLOURS.red.slice(1), soft: 2, seam: 5 },
      {
        d: 'M180 72C150 40 128 62 136 82C142 96 164 88 180 72C210 40 232 62 224 82C218 96 196 88 180 72z',
        c: COLOURS.red.slice(0, 3),
        soft: 3,
        seam: 5,
      },
      { d: oval(180, 73, 10), c: COLOURS.red.slice(0, 3), soft: 2, seam: 5 },
    ],
    { line: 9 },
  );

const front = (): Svg =>
  within(glass, line(glass, '#dff6ff', 26, { opacity: 0.22 }), line(glass, '#eafaff', 10)) +
  line('M40 150C42 128 58 118 68 108', '#ffffff', 13, { opacity: 0.9 }) +
  line('M38 178V236', '#ffffff', 13, { opacity: 0.65 }) +
  line('M226 160V240', '#ffffff', 6, { opacity: 0.5 }) +
  ink(box(42, 14, 176, 48, 14), 12, { filter: shadow(4, 4, 0.5) }) +
  path(box(42, 14, 176, 48, 14), { fill: lin(GOLD), filter: bevel(5, '#8a3c00') }) +
  each(11, (i) => line(`M${55 + i * 15} 24V52`, '#a85406', 4, { opacity: 0.5 })) +
  path(box(50, 18, 160, 14, 7), { fill: '#fff', opacity: 0.5 }) +
  bow() +
  glint(214, 18, 22);

/** Layers of coins, by how full it is. */
export const jarFillings = { empty: 0, filling: 5, full: 10 };
export const jar = (layers: number): Svg => back() + (layers ? coins(layers) : '') + front();
