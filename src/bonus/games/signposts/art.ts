import { FRAME, tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';
import { mallet } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { beam, disc, hub, lamp, pointer, rim } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';

const [red, gold, green, blue] = (['red', 'gold', 'green', 'blue'] as const).map(tones) as [
  ReturnType<typeof tones>,
  ReturnType<typeof tones>,
  ReturnType<typeof tones>,
  ReturnType<typeof tones>,
];
const turning = (draw: () => Svg) => drawing(600, 600, draw, { over: 24, maxScale: 1.5 });

/** Planks between two posts, under a little roof. */
const board = (): Svg =>
  solid([
    { d: box(34, 40, 34, 520, 8), c: ['#c8824a', '#8a4c20', '#4c240c'], dir: [0, 0, 1, 0], soft: 4 },
    { d: box(692, 40, 34, 520, 8), c: ['#c8824a', '#8a4c20', '#4c240c'], dir: [0, 0, 1, 0], soft: 4 },
    { d: 'M10 70L380 4L750 70V104L380 44L10 104z', c: ['#f08a6a', '#c0442c', '#701c10'], soft: 5 },
    { d: box(56, 92, 648, 440, 12), c: ['#e8b474', '#b87838', '#7a4418'], soft: 6 },
  ]) +
  each(5, (i) => line(`M66 ${180 + i * 72}H694`, '#5c3010', 3, { opacity: 0.35 })) +
  path(box(72, 108, 616, 408, 8), { fill: lin(['#fff4d8', '#f0d8a0']), opacity: 0.28 });

export default art('BonusSignposts', {
  pictures: {
    ...worldOf(493, 'alps', 'amber autumn'),
    disc: turning(() => disc([red, gold, green, blue, red, gold, green, blue], { seam: '#5c3010' })),
    rim: turning(() => rim(FRAME, 16, lamp('#ffd24a', '#fffbe0'), 32)),
    beam: turning(() => beam(8)),
    hub: drawing(180, 180, () => hub(FRAME, gold) + at(36, 36, 0.42, noto('compass')), { over: 12 }),
    pointer: drawing(80, 110, () => pointer(green, gold), { over: 8 }),
    hero: icon('moose', 290),
    moose: icon('moose', 220),
    board: drawing(760, 560, board, { over: 10, maxScale: 1.4 }),
  },
  songs: { music: songIn('alps', 493, 104) },
  sounds: {
    tick: effect(0.12, -25, (into) => mallet(into, { note: 67, length: 0.08 })),
  },
});
