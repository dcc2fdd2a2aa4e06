import { FRAME, INK } from '../../../../assets/draw/colours.ts';
import { halo, rays, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, ink, lin, line, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawEach, drawing, icon } from '../../../../assets/package.ts';

/** The jester's card, on a ground of the colour of what it may become. */
const grounds = {
  any: ['#ff9ad0', '#ffe28a', '#9af0b8', '#8ad8ff', '#c8a0ff'],
  ordinary: ['#d8f8c0', '#48b84c', '#0c5a44'],
  gold: ['#fff6b0', '#ffb81c', '#c05c04'],
  ace: ['#b8f0ff', '#2a86f0', '#1238a8'],
  shiny: ['#ffd8f6', '#e06ad8', '#5a2ac0'],
  beyond: ['#8a7aff', '#3a1c9c', '#0c0640'],
} as const;
const sheet = box(0, 0, 280, 342, 28);
const face = box(18, 18, 244, 306, 16);
const wild = (tones: readonly string[]): Svg =>
  ink(sheet, 10, { filter: shadow(12, 10, 0.5) }) +
  path(sheet, { fill: lin(FRAME) }) +
  metalEdge(sheet, 8) +
  within(
    face,
    path(face, { fill: lin(tones, [0, 0, 1, 1]) }),
    rays(140, 171, 260, 18, '#ffffff', 0.38),
    halo(140, 171, 130, '#ffffff', 0.9),
  ) +
  line(face, INK, 4, { opacity: 0.5 }) +
  at(36, 66, 208 / 256, noto('joker')) +
  at(24, 24, 50 / 256, noto('star')) +
  turn(180, 140, 171, at(24, 24, 50 / 256, noto('star')));

export default [
  art('WildCard/ApplyScreen', {
    pictures: {
      ...landscape('tilt-yard', { machine: 41, scenery: 'tourney', light: 'amber evening' }),
      ...drawEach(grounds, 'card-', (tones) => drawing(280, 342, () => wild(tones), { over: 20 })),
    },
  }),
  art('WildCard/Info', { pictures: { hat: icon('crown', 120) } }),
  art('WildCard/Expiration', { pictures: { hourglass: icon('hourglass-not-done', 220) } }),
  art('WildCard/Confirm', { pictures: { wand: icon('magic-wand', 120) } }),
  art('WildCard/Added', { pictures: { balloon: icon('party-popper', 160) } }),
];
