import { heaps } from '../../../../assets/draw/treasure.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, line, type Svg } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';
import { mallet, pluck, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { tune, worldOf } from '../../look/world.art.ts';

const wood = ['#f4c07a', '#b8743a', '#6a3414'] as const;
const planks = (y: number, rows: number) => each(rows, (i) => line(`M16 ${y + i * 30}H148`, '#5c2c10', 4, { opacity: 0.65 }));
const crate = (): Svg =>
  solid([
    { d: box(8, 14, 148, 130, 10), c: wood, soft: 6 },
    { d: 'M14 30L30 18L152 126L138 138z', c: ['#ffd898', '#cc8844', '#7a4018'], soft: 4, seam: 5 },
    { d: box(4, 8, 156, 20, 6), c: ['#ffd898', '#cc8844', '#7a4018'], soft: 4, seam: 5 },
    { d: box(4, 128, 156, 20, 6), c: ['#ffd898', '#cc8844', '#7a4018'], soft: 4, seam: 5 },
  ], { line: 10 }) + planks(58, 3); // prettier-ignore
/** The lid leans behind it. */
const openCrate = (inside: Svg): Svg =>
  solid([{ d: 'M18 60L36 6L154 22L146 66z', c: ['#ffd898', '#cc8844', '#7a4018'], soft: 4 }, { d: box(8, 52, 148, 30, 6), c: ['#2c1208', '#5c2c14', '#8a4c24'], soft: 3, seam: 4 }], { line: 10 }) +
  inside +
  solid([{ d: box(8, 84, 148, 62, 8), c: wood, soft: 6 }, { d: box(4, 78, 156, 16, 6), c: ['#ffd898', '#cc8844', '#7a4018'], soft: 4, seam: 5 }], { line: 10 }) +
  planks(112, 1); // prettier-ignore
const pier = (): Svg =>
  solid([{ d: box(10, 10, 680, 540, 26), c: ['#b8865c', '#84583a', '#4c2c1c'], soft: 8 }], { line: 14 }) +
  each(9, (i) => line(`M20 ${66 + i * 58}H680`, '#3c2014', 6, { opacity: 0.55 })) +
  each(18, (i) => line(`M${60 + ((i * 211) % 560)} ${36 + (i % 9) * 58}h${40 + ((i * 37) % 60)}`, '#e8b888', 4, { opacity: 0.3 }));

export const boxes = art('RoundStowaways', {
  pictures: {
    ...worldOf(321, 'harbour', 'fresh morning'),
    crate: drawing(164, 152, crate, { over: 8 }),
    'crate-open': drawing(164, 152, () => openCrate(''), { over: 8 }),
    'crate-coins': drawing(164, 152, () => openCrate(at(18, -6, 0.5, heaps[2]!())), { over: 8 }),
    pier: drawing(700, 560, pier, { over: 14, maxScale: 1.5 }),
    monkey: icon('monkey-face', 290),
    parrot: icon('parrot', 130),
    cat: icon('cat-face', 130),
    raccoon: icon('raccoon', 130),
  },
  sounds: {
    open: effect(0.5, -19, (into) => (thump(into, { level: 0.7 }), mallet(into, { note: 74, at: 0.06 }))),
    hello: effect(0.7, -20, (into) => run(into, [76, 81, 79, 84], 0.07, pluck)),
    music: tune({ seed: 321, lead: 'reed', beat: 'hand', beatsAMinute: 120 }),
  },
});
