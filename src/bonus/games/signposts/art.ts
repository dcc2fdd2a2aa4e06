/*
 * Gathers the pictures, the song and the tick of the signposts bonus into one art package. The
 * wheel's parts come from the shared wheel art and only get their colours and sizes here, while
 * the wooden board is built from scratch, once wide and once upright.
 */
import { FRAME, type Tones, tones } from '../../../../assets/draw/colours.ts';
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

/**
 * `map` forgets the length of the list; the cast restores it, so that each of the four has a
 * definite type.
 */
const [red, gold, green, blue] = (['red', 'gold', 'green', 'blue'] as const).map(tones) as [
  ReturnType<typeof tones>,
  ReturnType<typeof tones>,
  ReturnType<typeof tones>,
  ReturnType<typeof tones>,
];
const wood: Tones = ['#c8824a', '#8a4c20', '#4c240c'];
/**
 * Disc, rim and beam share one size and margin, so they fit over one another.
 */
const turning = (draw: () => Svg) => drawing(600, 600, draw, { over: 24, maxScale: 1.5 });

/** Planks between two posts, under a little roof. The posts may go further down. */
const board = (width: number, height: number, ground = height): Svg => {
  // Places the posts evenly: at a width of 760 they start at 34 and 692, and being 34 wide, the
  // right one also ends 34 from its edge.
  const [left, right, middle] = [34, width - 68, width / 2];
  // Reaches down to `ground`, not `height`: in the upright board the planks end at 112 + 890 - 140
  // = 862, the posts at 1120.
  const post = (x: number) => ({ d: box(x, 40, 34, ground - 40, 8), c: wood, dir: [0, 0, 1, 0] as const, soft: 4 });
  // Painted from back to front, so the roof and planks cover the posts. Seams follow every 72 from
  // 190 down, five of them at a height of 560, and a pale sheet lies over them.
  return (
    solid([
      post(left),
      post(right),
      { d: `M${left + 30} 96L${middle} 36L${right + 4} 96V150H${left + 30}z`, c: ['#d89c58', '#b87838', '#a86c30'], soft: 4 },
      { d: `M10 70L${middle} 4L${width - 10} 70V104L${middle} 44L10 104z`, c: ['#f08a6a', '#c0442c', '#701c10'], soft: 5 },
      { d: box(left + 22, 112, width - 112, height - 140, 12), c: ['#e8b474', '#b87838', '#7a4418'], soft: 6 },
    ]) +
    each(Math.floor((height - 200) / 72), (i) => line(`M${left + 32} ${190 + i * 72}H${right + 2}`, '#5c3010', 3, { opacity: 0.35 })) +
    path(box(left + 38, 128, width - 144, height - 172, 8), { fill: lin(['#fff4d8', '#f0d8a0']), opacity: 0.28 })
  );
};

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
    board: drawing(760, 560, () => board(760, 560), { over: 10, maxScale: 1.4 }),
    'board-upright': drawing(690, 1120, () => board(690, 890, 1120), { over: 10, maxScale: 1.4 }),
  },
  songs: { music: songIn('alps', 493, 104) },
  sounds: {
    tick: effect(0.12, -25, (into) => mallet(into, { note: 67, length: 0.08 })),
  },
});
