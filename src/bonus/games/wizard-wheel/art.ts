import { FRAME, INK, type Tones, tones } from '../../../../assets/draw/colours.ts';
import { shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { at, each, ink, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, mallet, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { beam, disc, hub, lamp, pointer, rim, sector } from '../../look/wheel.art.ts';
import { worldOf } from '../../look/world.art.ts';

const [purple, blue, gold, green, red] = (['purple', 'blue', 'gold', 'green', 'red'] as const).map(tones) as [
  Tones,
  Tones,
  Tones,
  Tones,
  Tones,
];
const parchment: Tones = ['#fffbe8', '#f4e0b0', '#c89a58'];

/** A playing card of 180 × 240. */
const card = (face: Tones, inner: Svg): Svg => {
  const d = box(6, 6, 168, 228, 20);
  return (
    ink(d, 10, { filter: shadow(5, 6, 0.5) }) +
    path(d, { fill: lin(face) }) +
    path(box(12, 10, 156, 60, 16), { fill: '#fff', opacity: 0.2 }) +
    inner +
    metalEdge(d, 5)
  );
};
const back = (): Svg =>
  card(
    purple,
    path(oval(90, 120, 58), { fill: rad(['#ffe9a0', '#c85ae8', '#4a1898']) }) +
      path(star(90, 120, 5, 46, 20), { fill: lin(gold), stroke: INK, 'stroke-width': 5 }) +
      each(4, (i) => path(star(i % 2 ? 144 : 36, i < 2 ? 36 : 204, 4, 13, 4), { fill: '#ffe25a' })) +
      line(oval(90, 120, 66), '#ffe9a0', 3),
  );
/** What each card does, as a picture. */
const fronts = {
  DUPLICATE_BEST: [gold, 'glowing-star'],
  NEW_SLICE: [green, 'magic-wand'],
  PLUS_TWO_SPINS: [blue, 'owl'],
  REMOVE_BAD: [red, 'broom'],
} as const;

export default art('BonusHomework', {
  pictures: {
    ...worldOf(565, 'workshop', 'amethyst gloom'),
    disc: drawing(
      600,
      600,
      () =>
        disc(
          Array.from({ length: 10 }, (_, i) => (i % 2 ? purple : parchment)),
          { seam: '#4a1898' },
        ),
      { over: 24, maxScale: 1.5 },
    ),
    gap: drawing(
      600,
      600,
      () => path(sector(10, 282), { fill: rad(['#3a1a6a', '#12042c'], [0.5, 0, 1]), stroke: '#8a5ce8', 'stroke-width': 4 }),
      { maxScale: 1 },
    ),
    rim: drawing(600, 600, () => rim(FRAME, 20, lamp('#e2a8ff', '#8fe6ff'), 34), { over: 30, maxScale: 1.5 }),
    beam: drawing(600, 600, () => beam(10), { maxScale: 1.5 }),
    hub: drawing(180, 180, () => hub(FRAME, purple) + at(34, 34, 0.44, symbols['spell-book']()), { over: 12 }),
    pointer: drawing(80, 110, () => pointer(purple, blue), { over: 8 }),
    back: drawing(180, 240, back, { over: 14 }),
    ...drawEach(fronts, 'front-', ([face, name]) => drawing(180, 240, () => card(face, at(26, 34, 0.5, noto(name))), { over: 14 })),
    hero: icon('man-mage-light-skin-tone', 290),
    potion: symbolDrawing(150, symbols.potion),
    owl: icon('owl', 170),
  },
  songs: { music: songIn('workshop', 565, 100) },
  sounds: {
    tick: effect(0.12, -25, (into) => mallet(into, { note: 82, length: 0.08 })),
    spell: effect(1.2, -18, (into) => (run(into, [67, 71, 74, 79, 83], 0.06, bell), sparkle(into, 0.2, 0.8, 10))),
  },
});
