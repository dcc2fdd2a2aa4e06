import { INK } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, round2 as n, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

/** Fur with a seam along its edge. */
const fur = ['#ffd8a0', '#d08a4a', '#6c3814'] as const;
const pocket = (): Svg =>
  solid([
    { d: 'M24 92Q128 52 232 92Q246 196 186 232Q128 252 70 232Q10 196 24 92z', c: fur, soft: 14 },
    { d: 'M24 92Q128 52 232 92Q228 128 128 128Q28 128 24 92z', c: ['#8c4c24', '#54280c', '#2c1004'], seam: 7, soft: 6 },
  ]) + each(9, (i) => line(`M${n(44 + 21 * i)} ${n(142 + 12 * Math.sin((i / 8) * Math.PI))}v13`, '#fff0d0', 6));

/** It looks out of a pouch. */
const joey = (): Svg => at(42, -6, 0.68, noto('kangaroo')) + at(0, 86, 0.66, at(66, 0, 1, pocket()));

const goldenBoomerang = (): Svg => noto('boomerang') + glint(196, 64, 38) + glint(70, 186, 24);

/** Round a cell: hide, sewn on. Its middle is open. */
const frame = (): Svg => {
  const edge = box(7, 7, 138, 126, 24);
  return (
    line(edge, INK, 17) +
    line(edge, '#d08a4a', 11) +
    line(edge, '#ffd8a0', 4, { 'stroke-dasharray': '9 9' }) +
    [
      [14, 14],
      [138, 14],
      [14, 126],
      [138, 126],
    ]
      .map(([x, y]) => path(oval(x!, y!, 7), { fill: '#fff0b8', stroke: INK, 'stroke-width': 3 }))
      .join('')
  );
};

export default [
  {
    machine: 595,
    name: 'Pouch and Bounce',
    level: 34,
    scenery: 'savanna',
    light: 'ochre afternoon',
    colours: { panel: ['#1c8c84', '#0c3c40'] },
    frame: 'timber',
    symbols: ['kangaroo', 'koala', 'boomerang', 'lizard', 'parrot'],
    tune: { beatsAMinute: 116, root: 62, scale: 'major', lead: 'mallet', beat: 'hand', seed: 595 },
    moreSymbols: { pouch: pocket, joey, 'boomerang-gold': goldenBoomerang },
    pictures: {
      kangaroo: icon('kangaroo', 120),
      'closed-pouch': symbolDrawing(200, pocket),
      frame: drawing(152, 140, frame, { over: 6 }),
    },
  },
] satisfies Face[];
