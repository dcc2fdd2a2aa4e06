import { COLOURS, INK } from '../../../../assets/draw/colours.ts';
import { glint, halo, rays } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, ring, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Stop, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { heaps, METAL } from '../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../assets/package.ts';
import { bell, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';

const sky = (tones: readonly Stop[], lit: boolean) => (): Svg => {
  const chance = random(lit ? 3 : 9);
  const stars = each(70, () =>
    path(star(chance() * 980, chance() * 420, 4, 3 + chance() * 6, 1.4), { fill: '#fff6d0', opacity: 0.35 + chance() * 0.5 }),
  );
  const cloth = 'M0 430Q245 380 490 430T980 430V560H0z';
  return (
    path(box(0, 0, 980, 560), { fill: lin(tones) }) +
    (lit ? rays(490, 300, 760, 18, '#ffd0ff', 0.5) + halo(490, 280, 420, '#ffb0f0', 0.6) : halo(490, 250, 380, '#7a5cff', 0.45)) +
    stars +
    path(cloth, { fill: lin(lit ? ['#e0388c', '#6a0c5c'] : ['#5a2cc0', '#1c0a50']) }) +
    line('M0 430Q245 380 490 430T980 430', '#ffd24a', 7)
  );
};

const cardOf = (tones: readonly string[], inner: readonly string[]) =>
  solid([{ d: box(6, 6, 238, 334, 26), c: METAL, soft: 5 }], { line: 10 }) +
  path(box(18, 18, 214, 310, 18), { fill: lin(inner), stroke: INK, 'stroke-width': 3 }) +
  (tones.length > 0 ? path(box(28, 28, 194, 290, 12), { fill: 'none', stroke: tones[0], 'stroke-width': 3, opacity: 0.7 }) : '');

const cardBack = (): Svg =>
  cardOf(['#ffd24a'], ['#8a3cf0', '#3a0ca0', '#1c0660']) +
  within(box(18, 18, 214, 310, 18), rays(125, 173, 230, 16, '#c890ff', 0.4)) +
  each(8, (i) => {
    const [x, y] = ring(125, 173, 8, 74)[i]!;
    return path(star(x, y, 4, 13, 5), { fill: '#ffe58a' });
  }) +
  solid([{ d: star(125, 173, 5, 56, 27), c: METAL, soft: 4 }], { line: 9 }) +
  each(4, (i) => path(star(i % 2 ? 204 : 46, i < 2 ? 48 : 298, 4, 14, 5), { fill: '#ffe58a' })) +
  glint(150, 146, 16);
const cardFront = (): Svg => cardOf(['#ffffff'], ['#ff9ad8', '#c83cc0', '#6a18a0']);

/** Upside down on its brim, full of cards, on a field of 256. */
const hat = (): Svg =>
  turn(-20, 110, 70, at(64, 8, 0.36, noto('joker'))) +
  turn(24, 160, 60, at(118, 2, 0.36, noto('joker'))) +
  at(92, 42, 0.3, noto('rabbit-face')) +
  solid([
    { d: 'M62 112H194L178 226Q128 246 78 226z', c: ['#6a5ca8', '#2c2260', '#120a34'], soft: 6 },
    { d: 'M66 136H190L186 164H70z', c: COLOURS.red.slice(0, 3), soft: 3, seam: 5 },
    { d: oval(128, 112, 100, 22), c: ['#8478c4', '#3c3078', '#1a1044'], soft: 4, seam: 6 },
  ]) +
  glint(186, 96, 14);

export default art('RevealYourDeal', {
  pictures: {
    night: drawing(980, 560, sky(['#2a1478', '#3a1c90', '#1a0a4c'], false), { maxScale: 1 }),
    magic: drawing(980, 560, sky(['#5c18b0', '#b028a8', '#3a0c70'], true), { maxScale: 1 }),
    'card-back': drawing(250, 346, cardBack, { over: 10 }),
    'card-front': drawing(250, 346, cardFront, { over: 10 }),
    coins: drawing(190, 130, () => at(13, 0, 0.64, heaps[3]!()), { over: 12 }),
    hat: drawing(256, 256, hat, { over: 16 }),
  },
  sounds: {
    reveal: effect(1.5, -18, (into) => {
      run(into, [72, 76, 79, 84, 88], 0.06, bell);
      sparkle(into, 0.3, 1, 14);
    }),
  },
});
