import { INK, type Tones } from '../colours.ts';
import { GOLD, label } from '../letters.ts';
import { glint, halo, rays, shadow } from '../light.ts';
import { oval, type Point, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { at, ink, lin, line, path, type Svg } from '../svg.ts';
import { chest, coin, METAL } from '../treasure.ts';

/** A curved band across the symbol that says what it is. */
export const ribbonWord = (word: string, size: number, tones: Tones): Svg => {
  const band = 'M14 180Q128 158 242 180L242 242Q128 220 14 242z';
  return (
    ink(band, 12, { filter: shadow(4, 4, 0.5) }) +
    path(band, { fill: lin(tones), stroke: lin(GOLD), 'stroke-width': 6, 'stroke-linejoin': 'round' }) +
    label(word, 128, 200, size, { fill: ['#ffffff', '#fff1b0', '#ffcb3d'], max: 204, lineWidth: 9, arc: 620 })
  );
};

const crown = () => {
  const pearls: readonly Point[] = [
    [-66, -28],
    [0, -58],
    [66, -28],
  ];
  return at(
    128,
    62,
    0.78,
    solid([{ d: 'M-58 30L-66 -26C-50 -16 -38 -14 -28 -22L0 -56L28 -22C38 -14 50 -16 66 -26L58 30z', c: METAL, soft: 4 }]),
    ...pearls.map(([x, y]) => path(oval(x, y, 9), { fill: '#ff3d6e', stroke: INK, 'stroke-width': 4 })),
  );
};

const burst = star(128, 118, 12, 112, 88);

export const specials = {
  wild: () =>
    rays(128, 118, 128, 14, '#ffe46a', 0.9) +
    solid([{ d: burst, c: ['#ff9df2', '#b32be0', '#470a8c'], round: [0.5, 0.3, 0.75], soft: 7 }], { line: 16 }) +
    line(burst, lin(GOLD), 8) +
    crown() +
    label('WILD', 128, 142, 108, { fill: GOLD, max: 204, lineWidth: 15, rim: ['#ffffff'] }),
  bonus: () =>
    halo(128, 110, 128, '#ffd84a', 0.7) + at(8, -6, 0.94, chest(true)) + ribbonWord('BONUS', 56, ['#ff5c7c', '#c20f4a', '#7a0438']),
  coin: () => coin(128, 128, 108) + glint(196, 56, 28),
};
