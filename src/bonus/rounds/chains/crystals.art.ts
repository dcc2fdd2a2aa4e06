import { INK, type Tones } from '../../../../assets/draw/colours.ts';
import { label } from '../../../../assets/draw/letters.ts';
import { glint, halo, shadow } from '../../../../assets/draw/light.ts';
import { box, oval, poly, type Point } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, group, ink, lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon } from '../../../../assets/package.ts';
import { bell, clink, hat, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const stones: Readonly<Record<string, Tones>> = {
  pink: ['#ffd8f4', '#f05ac0', '#7a1470'],
  blue: ['#d8f4ff', '#3ca8f8', '#123c9c'],
  green: ['#dcffe0', '#34cc80', '#0a5c48'],
};
const rock: Tones = ['#a890b8', '#64507c', '#302044'];

/** A six-sided spike from its foot to its tip: a light, a middle and a dark face. */
const spike = (x: number, foot: number, width: number, height: number, lean: number, [light, full, dark]: Tones): Svg => {
  const [w, top] = [width / 2, foot - height];
  const at = (dx: number, y: number): Point => [x + dx + lean * ((foot - y) / height), y];
  const [a, b, c, d, tip] = [at(-w, foot), at(-w, top + w * 1.5), at(w * 0.25, top + w * 1.7), at(w, top + w * 1.3), at(0, top)];
  const [low, right] = [at(w * 0.25, foot + 6), at(w, foot)];
  return (
    ink(poly([a, b, tip, d, right, low]), 9) +
    path(poly([a, b, c, low]), { fill: lin([light, full]) }) +
    path(poly([c, d, right, low]), { fill: lin([full, dark]) }) +
    path(poly([b, tip, c]), { fill: '#fff', opacity: 0.85 }) +
    path(poly([tip, d, c]), { fill: light })
  );
};
const crystal = (tones: Tones): Svg =>
  group(
    { filter: shadow(4, 4, 0.45) },
    spike(40, 132, 34, 78, -14, tones),
    spike(112, 132, 36, 86, 16, tones),
    spike(76, 136, 50, 124, 0, tones),
  ) +
  solid([{ d: 'M8 140Q16 118 44 122Q60 112 82 120Q112 112 128 124Q150 128 144 148Q76 160 8 150z', c: rock, soft: 5 }], { line: 8 }) +
  glint(64, 46, 20);
const shards = ([light, full, dark]: Tones): Svg =>
  halo(75, 80, 70, light, 0.8) +
  each(9, (i) => {
    const [x, y, size] = [22 + ((i * 53) % 110), 60 + ((i * 37) % 76), 9 + ((i * 7) % 12)];
    const d = poly([
      [x, y - size],
      [x + size * 0.7, y + 2],
      [x + 2, y + size],
      [x - size * 0.6, y],
    ]);
    return ink(d, 5) + path(d, { fill: lin([light, full, dark]) });
  }) +
  solid([{ d: 'M8 140Q16 126 44 128Q60 122 82 128Q112 122 128 130Q150 132 144 148Q76 160 8 150z', c: rock, soft: 5 }], { line: 8 });
/** Rises from the ground of the cave: 110 × 500. */
const pillar = (): Svg =>
  solid(
    [
      {
        d: 'M26 14Q55 2 84 14L78 90L88 180L80 300L94 400L104 492H6L18 400L28 300L20 180L32 90z',
        c: ['#6c5a88', '#3c2c58', '#1c1030'],
        dir: [0, 0, 1, 0],
        soft: 8,
      },
    ],
    {
      line: 8,
      drop: false,
    },
  );
/** The cave's floor, uneven and wider than any screen: 1800 × 440. */
const floor = (): Svg =>
  solid(
    [
      {
        d: 'M-20 46Q60 14 150 30T330 34T500 22T700 38T880 26T1060 36T1240 20T1430 36T1600 24T1820 40V460H-20z',
        c: ['#7c68a0', '#3c2c60', '#180c30'],
        soft: 10,
      },
    ],
    { line: 8, drop: false },
  ) +
  each(26, (i) => {
    const [x, y, w] = [30 + ((i * 211) % 1740), 66 + ((i * 47) % 110), 16 + ((i * 13) % 26)];
    return path(oval(x, y, w, w * 0.34), { fill: i % 2 ? '#8a74b4' : '#1c1038', opacity: 0.4 });
  });
const medal = (times: number): Svg =>
  solid(
    [
      { d: oval(50, 50, 42), c: ['#fff6b8', '#ffb928', '#a85406'], soft: 6 },
      { d: oval(50, 50, 31), c: ['#a06aff', '#5c24c8', '#2c0c78'], seam: 5, round: true },
    ],
    { line: 9 },
  ) + label(`×${times}`, 50, 52, 40, { max: 60 });
const pointer = (): Svg =>
  solid(
    [
      {
        d: 'M14 4H90Q100 4 100 14V34Q100 44 90 44H62L52 60L42 44H14Q4 44 4 34V14Q4 4 14 4z',
        c: ['#ffb0e8', '#e0409c', '#801458'],
        soft: 5,
      },
    ],
    { line: 8 },
  );
const bubble = (): Svg =>
  path('M20 6H130Q144 6 144 20V62Q144 76 130 76H44L18 92L26 74Q6 76 6 62V20Q6 6 20 6z', {
    fill: lin(['#4c3c78', '#2a1c50']),
    stroke: INK,
    'stroke-width': 6,
    filter: shadow(3, 3, 0.4),
  }) + path(box(12, 12, 126, 20, 10), { fill: '#fff', opacity: 0.1 });

export const crystals = art('RoundCrystals', {
  pictures: {
    ...worldOf(366, 'cave', 'teal lamplight'),
    ...drawEach(stones, 'crystal-', (tones) => drawing(150, 156, () => crystal(tones), { over: 10 })),
    ...drawEach(stones, 'shards-', (tones) => drawing(150, 156, () => shards(tones), { over: 10 })),
    ...drawEach({ 2: 2, 3: 3, 4: 4 }, 'medal-', (times) => drawing(100, 100, () => medal(times), { over: 6 })),
    pillar: drawing(110, 500, pillar, { over: 8 }),
    floor: drawing(1800, 440, floor, { maxScale: 1.5 }),
    pointer: drawing(104, 62, pointer, { over: 6 }),
    bubble: drawing(150, 94, bubble, { over: 6 }),
    dragon: icon('dragon-face', 290),
  },
  songs: { music: songIn('cave', 366, 100) },
  sounds: {
    hit: effect(0.4, -20, (into) => (clink(into, { note: 80 }), hat(into, { band: 3400, at: 0.01 }))),
    break: effect(0.9, -19, (into) => (sparkle(into, 0, 0.4, 8, 0.5), run(into, [84, 91], 0.05, bell, { level: 0.5 }))),
    progress: effect(1.2, -21, (into) => run(into, [72, 74, 76, 79, 81, 84, 86], 0.13, bell, { length: 0.4 })),
    goal: effect(1, -19, (into) => run(into, [76, 83, 88], 0.12, bell)),
  },
});
