import type { Tones } from '../../../../assets/draw/colours.ts';
import { halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, group, line, round2 as n, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, reed, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const leaf: Tones = ['#b8f070', '#3ca83c', '#0c5c3c'];
const pad = (): Svg =>
  solid([{ d: 'M84 56L128 14Q160 30 156 62Q148 104 80 104Q8 102 6 58Q8 12 80 8Q100 8 112 12z', c: leaf, soft: 6 }], { line: 10 }) +
  each(7, (i) => {
    const angle = (Math.PI * (i * 42 + 20)) / 180;
    return line(`M82 56L${n(82 + 62 * Math.cos(angle))} ${n(56 + 36 * Math.sin(angle))}`, '#c8ff8a', 3, { opacity: 0.45 });
  });
const bud = (): Svg => {
  const petal = (x: number, lean: number): Parameters<typeof solid>[0][number] => ({
    d: `M64 112C${n(x - 34)} 96 ${n(x - 18 + lean)} 40 ${n(x + lean)} 22C${n(x + 18 + lean)} 40 ${n(x + 34)} 96 64 112z`,
    c: ['#fff0fa', '#ff9ad8', '#b83c98'],
    soft: 5,
    seam: 5,
  });
  return solid([petal(34, -18), petal(94, 18), petal(46, -6), petal(82, 6), petal(64, 0)], { line: 8 });
};
const golden = (): Svg =>
  halo(128, 128, 124, '#ffe46a', 0.8) + group({ filter: 'sepia(1) saturate(5) hue-rotate(-8deg) brightness(1.15)' }, noto('frog'));
const drop = (): Svg =>
  solid([{ d: oval(27, 27, 21), c: ['#fff6b8', '#ffc020', '#a85406'], round: true, soft: 4, gloss: [oval(20, 18, 5, 7)] }], { line: 6 });
const dragonfly = (): Svg =>
  each(4, (i) =>
    turn(
      [-28, 28, -62, 62][i]!,
      64,
      50,
      `<ellipse cx="64" cy="${i < 2 ? 10 : 18}" rx="11" ry="38" fill="#d8f8ff" opacity="0.75" stroke="#2b4a7d" stroke-width="3"/>`,
    ),
  ) +
  solid(
    [
      { d: 'M58 40H70L67 122Q64 126 61 122z', c: ['#8af0ff', '#1c9cd8', '#0c3c8c'], soft: 2 },
      { d: oval(64, 38, 12), c: ['#8af0ff', '#1c9cd8', '#0c3c8c'], round: true, soft: 2 },
    ],
    { line: 6 },
  );

export const frogs = art('RoundFrogs', {
  pictures: {
    ...worldOf(403, 'pond', 'teal night', { horizon: 'high' }),
    pad: drawing(162, 112, pad, { over: 8 }),
    bud: drawing(128, 128, bud, { over: 6 }),
    frog: symbolDrawing(130, () => noto('frog')),
    'frog-golden': symbolDrawing(290, golden),
    drop: drawing(54, 54, drop, { over: 4 }),
    dragonfly: drawing(128, 128, dragonfly, { over: 4 }),
    ...Object.fromEntries((['grand', 'major', 'minor', 'mini'] as const).map((name) => [name, symbolDrawing(300, symbols[name])])),
  },
  songs: { music: songIn('pond', 403, 104) },
  sounds: {
    croak: effect(0.6, -20, (into) => run(into, [64, 69], 0.16, reed, { length: 0.14, tremolo: [38, 0.8] })),
    gold: effect(0.9, -19, (into) => (run(into, [76, 79, 84, 88], 0.07, bell), sparkle(into, 0.2, 0.5, 8))),
    jackpot: effect(1.1, -18, (into) => run(into, [72, 76, 79, 84], 0.12, bell, { length: 0.7 })),
  },
});
