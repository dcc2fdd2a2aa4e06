/*
 * Draws the pictures and makes the sounds for two rounds, a battle by lanterns and a circus of
 * monsters. The monsters are plain data that one function paints, so a new one needs only another
 * entry. The default export gathers these drawings with ready icons, songs and effects under the
 * names of the rounds.
 */
import { INK, type Tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, crash, mallet, reed, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';
import { insideBigTop } from './big-top.art.ts';

// --- monsters ------------------------------------------------------------------------------------------------------

interface Look {
  /**
   * Path data in the same coordinates as the eyes, mouth and spots, roughly 256 each way. A body
   * that is moved leaves them behind unless they move too.
   */
  readonly body: string;
  /**
   * The last tone is also used for the spots.
   */
  readonly skin: Tones;
  /**
   * Pupil and glint follow from the radius: an eye of 40 gets a pupil of 20, moved 6 right and 4
   * down, and a glint of 7.2, moved 4 left and 8 up. All eyes therefore look the same way.
   */
  readonly eyes: readonly (readonly [x: number, y: number, r: number])[];
  /**
   * Painted last, so it covers whatever it touches.
   */
  readonly mouth: string;
  /**
   * Horns, ears or arms in the tones of the skin. They are painted before the body, which hides
   * where they begin.
   */
  readonly behind?: readonly string[];
  /**
   * Flattened to 0.8 of their height and half transparent, so the shading of the body shows
   * through. They lie below the eyes.
   */
  readonly spots: readonly (readonly [x: number, y: number, r: number])[];
}
/** Soft, round, and with too many eyes or too few. */
const creature = ({ body, skin, eyes, mouth, behind = [], spots }: Look): Svg =>
  solid([...behind.map((d) => ({ d, c: skin, soft: 5 })), { d: body, c: skin, round: true as const, soft: 9 }], { line: 12 }) +
  spots.map(([x, y, r]) => path(oval(x, y, r, r * 0.8), { fill: skin[2], opacity: 0.45 })).join('') +
  eyes
    .map(
      ([x, y, r]) =>
        path(oval(x, y, r), { fill: '#ffffff', stroke: INK, 'stroke-width': 7 }) +
        path(oval(x + r * 0.15, y + r * 0.1, r * 0.5), { fill: INK }) +
        path(oval(x - r * 0.1, y - r * 0.2, r * 0.18), { fill: '#ffffff' }),
    )
    .join('') +
  path(mouth, { fill: '#5c0c34', stroke: INK, 'stroke-width': 7, 'stroke-linejoin': 'round' });

/**
 * The keys become the names of the pictures in RoundMonsters, so renaming one here renames its
 * picture. Their order has no effect on the drawing.
 */
const creatures: Readonly<Record<string, Look>> = {
  grub: {
    body: 'M40 236C16 190 20 120 60 84C90 56 166 56 196 84C236 120 240 190 216 236Q128 256 40 236z',
    skin: ['#d8ffb0', '#5ccc4a', '#187838'],
    behind: ['M76 90C60 60 50 40 30 36C48 60 54 80 64 104z', 'M180 90C196 60 206 40 226 36C208 60 202 80 192 104z'],
    eyes: [[128, 124, 40]],
    mouth: 'M78 182Q128 204 178 182Q170 224 128 224Q86 224 78 182z',
    spots: [[56, 200, 10], [204, 196, 12], [60, 120, 8]], // prettier-ignore
  },
  imp: {
    body: 'M52 232C30 184 44 96 128 88C212 96 226 184 204 232Q128 250 52 232z',
    skin: ['#ffc8a8', '#f05a4a', '#96182c'],
    behind: ['M66 116L40 36L108 92z', 'M190 116L216 36L148 92z', 'M48 176L8 150L24 200z', 'M208 176L248 150L232 200z'],
    eyes: [
      [96, 142, 26],
      [160, 142, 26],
    ],
    mouth: 'M84 190H172L158 212L144 194L128 214L112 194L98 212z',
    spots: [
      [70, 210, 8],
      [186, 212, 9],
    ],
  },
  blob: {
    body: 'M20 232C8 200 40 186 44 150C48 92 84 54 128 54S208 92 212 150C216 186 248 200 236 232Q128 252 20 232z',
    skin: ['#f0d0ff', '#a85af0', '#4c1494'],
    eyes: [[90, 112, 22], [128, 92, 18], [166, 112, 22]], // prettier-ignore
    mouth: 'M94 168Q128 186 162 168Q160 206 128 206Q96 206 94 168z',
    spots: [[54, 206, 12], [206, 210, 10], [70, 160, 8], [190, 168, 7]], // prettier-ignore
  },
  yeti: {
    body: 'M40 238L28 200L44 190L30 150L52 146L50 104C64 62 100 44 128 44S192 62 206 104L204 146L226 150L212 190L228 200L216 238Q128 252 40 238z',
    skin: ['#ffffff', '#a8dcff', '#3c7cc8'],
    behind: ['M60 80Q30 66 34 30Q64 34 88 62z', 'M196 80Q226 66 222 30Q192 34 168 62z'],
    eyes: [
      [104, 116, 19],
      [152, 116, 19],
    ],
    mouth: 'M86 160H170Q172 202 128 204Q84 202 86 160zM100 160L108 176L116 160M140 160L148 176L156 160',
    spots: [],
  },
};
/**
 * The rim comes after the bowl and overlaps its upper edge. The five diamonds stand 34 apart, with
 * their middles from x = 42 to 178, and each is 24 wide, which keeps them within the bowl.
 */
const tub = (): Svg =>
  solid(
    [
      { d: 'M30 22H200L216 112Q115 128 14 112z', c: ['#ff9ac8', '#c8347c', '#6a0c44'], soft: 7 },
      { d: box(10, 6, 210, 26, 12), c: ['#fff6b8', '#ffb928', '#a85406'], soft: 5, seam: 7 },
    ],
    { line: 11 },
  ) +
  each(5, (i) => path(`M${42 + i * 34} 40L${54 + i * 34} 76L${42 + i * 34} 106L${30 + i * 34} 76z`, { fill: '#ffe46a', opacity: 0.75 }));
/** Its lamp is above the screen, or far away where the screen is higher: there the light comes out of the dark. */
const beam = (): Svg =>
  path('M96 0H174L262 540Q135 570 8 540z', {
    fill: lin([
      ['#ffffff', 0, 0],
      ['#ffffff', 0.25, 0.6],
      ['#ffffff', 0.7, 0.28],
      ['#ffffff', 1, 0],
    ]),
  });

/**
 * Each voice starts 4 above its note. Those with an odd index slide up and the others down:
 * voice-0 goes from 62 to 57, voice-1 from 70 to 76. The tremolo quickens from 14 to 35, so no two
 * sound alike. The pairs are constant tuples because they are turned into an object by name below.
 */
const voices = [58, 66, 62, 70].map(
  (note, i) =>
    [
      `voice-${i}`,
      effect(0.7, -20, (into) => reed(into, { note: note + 4, to: note + (i % 2 ? 10 : -1), length: 0.5, tremolo: [14 + i * 7, 0.7] })),
    ] as const,
);

/** Dark lacquer in a golden frame: lanterns would hang in the air over the lake else. */
const wall = (width: number, height: number) =>
  drawing(
    width,
    height,
    () =>
      solid(
        [
          { d: box(6, 6, width - 12, height - 12, 30), c: ['#ffe9a0', '#d88a2c', '#7a3408'], soft: 6 },
          { d: box(20, 20, width - 40, height - 40, 18), c: ['#5c1c3c', '#2c0a24'], seam: 6 },
        ],
        { line: 10 },
      ),
    { over: 14, maxScale: 1.5 },
  );

/**
 * Shared pictures are spread in first, so a name given after them would replace theirs. The wall
 * is drawn in two shapes instead of being stretched, which keeps its frame equally thick, and the
 * creatures are all made at the one size of 290.
 */
export default [
  art('RoundBattle', {
    pictures: {
      ...worldOf(573, 'pagoda', 'crimson moon'),
      panda: icon('panda', 290),
      tiger: icon('tiger-face', 220),
      fairy: icon('fairy', 100),
      wall: wall(1080, 324),
      'wall-upright': wall(640, 496),
      lantern: icon('red-paper-lantern', 130),
      heart: symbolDrawing(60, () => noto('red-heart')),
    },
    songs: { music: songIn('pagoda', 574, 124) },
    sounds: {
      clash: effect(0.7, -18, (into) => (crash(into, { length: 0.4, level: 0.4 }), mallet(into, { note: 67, at: 0.02 }))),
      light: effect(0.6, -21, (into) => run(into, [79, 83, 86], 0.06, bell)),
    },
  }),
  art('RoundMonsters', {
    pictures: {
      ...insideBigTop,
      ...Object.fromEntries(Object.entries(creatures).map(([name, look]) => [name, symbolDrawing(290, () => creature(look))])),
      tent: icon('circus-tent', 230),
      tub: drawing(230, 124, tub, { over: 8 }),
      beam: drawing(270, 560, beam, { maxScale: 1 }),
    },
    songs: { music: songIn('fair', 381, 118) },
    sounds: Object.fromEntries(voices),
  }),
];
