import { FRAME } from '../../../../assets/draw/colours.ts';
import { halo, rays, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, ink, lin, line, path, type Svg, within } from '../../../../assets/draw/svg.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { art, drawEach, symbolDrawing } from '../../../../assets/package.ts';

/** A suitcase with a card on its lid; the rarer what it holds, the finer its leather. */
const leathers = {
  bronze: ['#e8a468', '#a8582a', '#5a240e'],
  silver: ['#c8e4ff', '#5a90dc', '#1c3c8c'],
  gold: ['#fff0a0', '#f4a81c', '#a84c04'],
} as const;
const body = box(20, 78, 216, 148, 26);
const suitcase = (tones: readonly [string, string, string]): Svg =>
  ink('M88 84V58Q88 36 110 36H146Q168 36 168 58V84', 18, { fill: 'none' }) +
  path('M88 84V58Q88 36 110 36H146Q168 36 168 58V84', { fill: 'none', stroke: FRAME[1]!, 'stroke-width': 9 }) +
  ink(body, 11, { filter: shadow(9, 8, 0.5) }) +
  path(body, { fill: lin(tones) }) +
  within(
    body,
    line('M66 70V230M190 70V230', tones[2], 14, { opacity: 0.55 }),
    path(box(20, 78, 216, 44), { fill: '#ffffff', opacity: 0.22 }),
  ) +
  metalEdge(body, 5) +
  at(74, 98, 108 / 256, noto('joker'));

/** How many stars the cards have, by which they are told apart. */
const tones = [
  '#d8f4c0 #48b84c #0c5a34',
  '#c0ecff #2a94f0 #0c3c98',
  '#ffd0f4 #d048c8 #5a1478',
  '#ffe0a8 #f0802c #8a2c08',
  '#fff8b8 #ffbe1c #b85c04',
];
const sheet = box(54, 18, 148, 220, 22);
const face = box(67, 31, 122, 194, 12);
const card = (stars: number): Svg =>
  ink(sheet, 12, { filter: shadow(8, 7, 0.45) }) +
  path(sheet, { fill: lin(['#ffffff', '#e8e0f4']) }) +
  path(face, { fill: lin(tones[stars - 1]!.split(' ')) }) +
  within(face, rays(128, 128, 170, 12, '#ffffff', 0.3), halo(128, 128, 90, '#ffffff', 0.7)) +
  Array.from({ length: stars }, (_, i) =>
    at(
      128 - 26 + (i % 2 ? 24 : -24) * (stars > 1 && !(stars % 2 && i === stars - 1) ? 1 : 0),
      128 - 26 + (Math.floor(i / 2) - (Math.ceil(stars / 2) - 1) / 2) * 52,
      52 / 256,
      noto('star'),
    ),
  ).join('');

export default art('glimcardsv2_starter_kit', {
  pictures: {
    ...drawEach(leathers, 'small-', (leather) => symbolDrawing(96, () => suitcase(leather))),
    ...drawEach(leathers, 'big-', (leather) => symbolDrawing(200, () => suitcase(leather))),
    ...drawEach({ 1: 1, 2: 2, 3: 3, 4: 4, 5: 5 }, 'card_', (stars) => symbolDrawing(120, () => card(stars))),
    card_wild: symbolDrawing(120, () => noto('joker')),
    coins_big: symbolDrawing(200, () => noto('money-bag')),
  },
});
