/** What the look kit is made of. Grounds and their light are white, so that scenes can tint them in a feature's colours. */

import { COLOURS, FRAME, INK, type Tones } from '../../../assets/draw/colours.ts';
import { GOLD } from '../../../assets/draw/letters.ts';
import { bevel, blur, glow, shadow } from '../../../assets/draw/light.ts';
import { box, oval, poly } from '../../../assets/draw/shapes.ts';
import { ink, lin, line, path, rad, type Stop, type Svg, within } from '../../../assets/draw/svg.ts';
import { metalEdge, ribbon } from '../../../assets/draw/ui/surfaces.ts';
import { art, drawEach, drawing } from '../../../assets/package.ts';
import { owl, owlLid } from '../../../assets/stills/owl.ts';
import { boxes, boxSounds } from './boxes.art.ts';

const fading = (from: number, to: number) =>
  lin([
    ['#fff', 0, from],
    ['#fff', 1, to],
  ]);
const sliced = (size: number, corner: number, draw: () => Svg, more = {}) =>
  drawing(size, size, draw, { slice: [corner, corner, corner, corner], ...more });

const frame = box(0, 0, 200, 200, 34);
const card = box(0, 0, 96, 96, 18);
const gloss = () => path(box(5, 4, 86, 22, 14), { fill: fading(0.26, 0) });
const disc = oval(64, 64, 60);
const arrow = 'M0 0L20 21Q24 25 28 21L48 0';

const medals: Readonly<Record<string, Tones>> = {
  gold: ['#fff6b8', '#ffc21f', '#d06c06'],
  silver: ['#ffffff', '#c4cdf0', '#7a7fb8'],
  bronze: ['#ffd2a0', '#e08a44', '#94421a'],
  green: ['#b9f95a', '#3ec42a', '#148a24'],
};
const medal = (tones: Tones): Svg =>
  ink(oval(32, 32, 32), 0, { filter: shadow(3, 3, 0.5) }) +
  path(oval(32, 32, 28.5), { fill: lin(tones), filter: bevel(2) }) +
  line(oval(32, 32, 22.5), '#fff', 1.6, { opacity: 0.5 }) +
  path(oval(32, 19, 17, 9), { fill: fading(0.55, 0.05) });

const glove =
  'M40 14C40 0 62 0 62 14V48C68 42 80 44 81 54C88 49 98 52 99 62C108 59 116 64 115 76L112 96C110 108 104 114 100 118H50C42 108 24 92 14 78C8 68 22 58 32 68L40 76z';
const pointer = (): Svg =>
  ink(glove, 9, { filter: shadow(5, 4, 0.5) }) +
  ink(box(44, 112, 62, 20, 8), 9) +
  path(glove, { fill: lin(['#ffffff', '#ffffff', '#d8c8f4']), filter: bevel(3, '#7a5ab8') }) +
  line('M62 50V68M81 56V72M99 64V77', INK, 3.5) +
  path(box(44, 112, 62, 20, 8), { fill: lin(COLOURS.gold.slice(0, 3)), filter: bevel(2) });

/** A mask, from its upper edge down or, with `to`, from left to right. */
const softMask = (stops: readonly Stop[], to?: readonly [number, number, number, number]) =>
  drawing(128, 128, () => path(box(0, 0, 128, 128), { fill: lin(stops, to) }), { over: 0 });
/** Hangs from a rod and ends in two tails. Its middle stretches. */
const cloth = 'M8 10H112V150L86 172L60 150L34 172L8 150z';

const kit = art('kit', {
  pictures: {
    ground: sliced(200, 60, () => ink(frame, 24, { filter: shadow(14, 18, 0.7) }) + path(frame, { fill: '#fff' }), { over: 60 }),
    'ground-light': drawing(
      400,
      280,
      () =>
        path(box(0, 0, 400, 280, 34), {
          fill: rad(
            [
              ['#fff', 0, 1],
              ['#fff', 0.35, 0.8],
              ['#fff', 1, 0],
            ],
            [0.5, 0.1, 0.95],
          ),
        }),
      { slice: [36, 36, 36, 36], detail: 0.5 },
    ),
    frame: sliced(200, 60, () => within(frame, line(frame, '#0a0220', 30, { opacity: 0.5, filter: blur(7, 0.1) })) + metalEdge(frame, 13)),
    pattern: drawing(72, 72, () => path('M36 0L72 36L36 72L0 36z', { fill: fading(1, 0.3) }), { over: 0 }),
    card: sliced(96, 30, () => ink(card, 5, { filter: shadow(5, 5, 0.45) }) + path(card, { fill: '#fff' })),
    'card-light': sliced(96, 19, () => path(card, { fill: fading(1, 0.05) })),
    'card-line': sliced(96, 30, () => gloss() + line(box(1.5, 1.5, 93, 93, 17), '#fff', 2, { opacity: 0.35 })),
    'card-edge': sliced(96, 30, () => gloss() + metalEdge(card, 4)),
    well: sliced(96, 30, () => path(card, { fill: '#07021a', opacity: 0.42 }) + line(card, '#fff', 1.6, { opacity: 0.18 })),
    ribbon: drawing(224, 88, () => ribbon(224, 88, ['#ffffff', '#f2f2f2', '#a8a8a8', '#6c6c6c']), { slice: [100, 0, 100, 0] }),
    'ribbon-trim': drawing(
      224,
      88,
      () => path(box(48, 4, 128, 36, 6), { fill: fading(0.45, 0.06) }) + line(box(46, 7, 132, 74, 3), lin(GOLD), 2.5),
      { slice: [100, 0, 100, 0] },
    ),
    pennant: drawing(
      120,
      180,
      () => ink(cloth, 12, { filter: shadow(8, 8, 0.6) }) + path(cloth, { fill: lin(['#ffffff', '#ffffff', '#c4c4c4']) }),
      {
        slice: [40, 40, 40, 60],
      },
    ),
    'pennant-trim': drawing(
      120,
      180,
      () =>
        within(cloth, path(box(8, 10, 104, 16), { fill: '#0a0220', opacity: 0.3 })) +
        line('M16 18V146L34 161L60 139L86 161L104 146V18', lin(GOLD), 3) +
        ink(box(-4, 0, 128, 16, 8), 7, { filter: shadow(4, 3, 0.5) }) +
        path(box(-4, 0, 128, 16, 8), { fill: lin(FRAME) }),
      { slice: [40, 40, 40, 60] },
    ),
    arrow: drawing(48, 24, () => path(`${arrow}V-6H0z`, { fill: '#fff' })),
    'arrow-edge': drawing(48, 24, () =>
      within(
        poly([[-20, -1.5], [68, -1.5], [68, 40], [-20, 40]]), // prettier-ignore
        line(arrow, INK, 11) + line(arrow, FRAME[1], 4),
      ),
    ),
    disc: drawing(128, 128, () => path(oval(64, 64, 64), { fill: '#fff' })),
    'soft-sides': softMask(
      [
        ['#fff', 0, 0],
        ['#fff', 0.03, 1],
        ['#fff', 0.97, 1],
        ['#fff', 1, 0],
      ],
      [0, 0, 1, 0],
    ),
    'soft-down': softMask([
      ['#fff', 0.94, 1],
      ['#fff', 0.96, 0.35],
      ['#fff', 0.98, 0],
    ]),
    'soft-end': drawing(
      16,
      400,
      () =>
        path(box(0, 0, 16, 400), {
          fill: lin([
            ['#fff', 0.975, 1],
            ['#fff', 1, 0],
          ]),
        }),
      { over: 0 },
    ),
    'soft-edges': drawing(128, 128, () => path(box(4, 4, 120, 120), { fill: '#fff', filter: blur(1.6) }), { over: 0 }),
    'disc-light': drawing(128, 128, () => path(oval(64, 64, 64), { fill: fading(1, 0) }), { detail: 0.5 }),
    ring: drawing(128, 128, () => line(disc, INK, 14, { filter: shadow(3, 3, 0.4) }) + line(disc, lin(FRAME), 7)),
    rail: drawing(
      24,
      18,
      () => path(box(0, 0, 24, 18), { fill: lin(COLOURS.gold.slice(0, 3)) }) + path(box(0, 2, 24, 5), { fill: '#fff', opacity: 0.5 }),
      {
        slice: [6, 0, 6, 0],
      },
    ),
    highlight: sliced(96, 30, () => line(box(0, 0, 96, 96, 20), '#ffe46a', 5, { filter: glow('#ffbe1c', 6) })),
    hole: sliced(96, 30, () => path(`M0 0V96H96V0z${box(5, 5, 86, 86, 23)}`, { fill: '#fff', 'fill-rule': 'evenodd' }), { over: 0 }),
    mascot: drawing(320, 301, owl),
    'mascot-lid': drawing(92, 92, owlLid),
    play: drawing(56, 56, () => ink('M10 4L52 28L10 52z', 10) + path('M10 4L52 28L10 52z', { fill: '#fff' })),
    pointer: drawing(128, 136, pointer),
    ...drawEach(medals, 'medal-', (tones) => drawing(64, 64, () => medal(tones))),
  },
});

const openingBoxes = art('boxes', {
  pictures: Object.fromEntries(
    Object.entries(boxes).flatMap(([name, pieces]) =>
      Object.entries(pieces).map(([piece, draw]) => [`${name}-${piece}`, drawing(256, 256, draw)] as const),
    ),
  ),
  sounds: boxSounds,
});

export default [kit, openingBoxes];
