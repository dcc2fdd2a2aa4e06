import { INK, type Tones } from '../colours.ts';
import { GOLD, label } from '../letters.ts';
import { bevel, glint, halo, rays, shadow } from '../light.ts';
import { oval, type Point, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { at, ink, lin, line, path, rad, type Svg } from '../svg.ts';
import { chest, coin, METAL } from '../treasure.ts';

/** A curved band across the symbol that says what it is. */
const ribbonWord = (word: string, size: number, tones: Tones): Svg => {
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

const shell = (): Svg => {
  const ribs = 7;
  const tips = Array.from({ length: ribs + 1 }, (_, i): Point => {
    const angle = Math.PI * (1.06 - (1.12 * i) / ribs);
    return [Math.round(128 + 104 * Math.cos(angle)), Math.round(150 - 112 * Math.sin(angle))];
  });
  const scallops = tips.slice(1).map(([x, y], i) => {
    const [mx, my] = [(tips[i]![0] + x) / 2 - 128, (tips[i]![1] + y) / 2 - 150];
    const out = 1 + 26 / Math.hypot(mx, my);
    return `Q${Math.round(128 + mx * out)} ${Math.round(150 + my * out)} ${x} ${y}`;
  });
  return (
    solid([{ d: `M112 186L${tips[0]!.join(' ')}${scallops.join('')}L144 186z`, c: ['#ffe3f4', '#ff8fc8', '#c2307f'], soft: 7 }]) +
    tips
      .slice(1, -1)
      .map(
        ([x, y]) =>
          line(`M128 180L${x} ${y}`, '#b02a78', 6, { opacity: 0.6 }) + line(`M124 176L${x - 5} ${y + 2}`, '#fff', 4, { opacity: 0.6 }),
      )
      .join('')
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
  scatter: () =>
    halo(128, 120, 126, '#8ff5ff', 0.9) +
    shell() +
    ink(oval(128, 140, 42)) +
    path(oval(128, 140, 37), { fill: rad(['#ffffff', '#e4f2ff', '#9fb6ee'], [0.36, 0.3, 0.8]), filter: bevel(5, '#5a5fc0', 0.9, 0.5) }) +
    glint(114, 124, 22) +
    glint(206, 50, 24) +
    ribbonWord('SCATTER', 46, ['#46c8ff', '#1766d8', '#0d2f92']),
  bonus: () =>
    halo(128, 110, 128, '#ffd84a', 0.7) + at(8, -6, 0.94, chest(true)) + ribbonWord('BONUS', 56, ['#ff5c7c', '#c20f4a', '#7a0438']),
  coin: () => coin(128, 128, 108) + glint(196, 56, 28),
};
