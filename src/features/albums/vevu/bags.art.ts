import { FRAME, INK, type Tones } from '../../../../assets/draw/colours.ts';
import { glint, halo, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, type Svg, within } from '../../../../assets/draw/svg.ts';
import type { BoxPieces } from '../../../framework/look/boxes.art.ts';

/** A sack of leather with a cord round its neck: the front hides what is in it, and the neck flies off when it opens. */
export const bagPieces = (leather: Tones, cord: string): BoxPieces => ({
  inside: () => path(oval(128, 108, 74, 26), { fill: lin(['#fffbd0', '#ffd24a', '#b05c0c']), stroke: INK, 'stroke-width': 7 }),
  front: () =>
    solid([{ d: 'M54 108Q128 138 202 108Q244 150 232 196Q222 238 128 238Q34 238 24 196Q12 150 54 108z', c: leather, soft: 9 }]) +
    line('M44 132Q128 160 212 132', leather[2], 5, { 'stroke-dasharray': '10 8', opacity: 0.8 }) +
    path(oval(128, 186, 34), { fill: lin(FRAME.slice(0, 4)), stroke: INK, 'stroke-width': 7 }) +
    path(star(128, 186, 5, 22, 10), { fill: leather[1], stroke: INK, 'stroke-width': 4 }),
  lid: () =>
    solid(
      [
        {
          d: 'M58 116Q80 92 84 74Q52 58 62 34Q96 52 128 30Q160 52 194 34Q204 58 172 74Q176 92 198 116Q128 142 58 116z',
          c: leather,
          soft: 7,
        },
        { d: box(78, 68, 100, 20, 10), c: [cord, cord, '#8a4206'], soft: 3, seam: 5 },
      ],
      { line: 11 },
    ) +
    line('M150 86Q186 104 178 136M142 88Q160 118 150 142', INK, 10) +
    line('M150 86Q186 104 178 136M142 88Q160 118 150 142', cord, 5) +
    glint(92, 46, 14),
});
export const small = bagPieces(['#e8b078', '#a8682c', '#5c3010'], '#ffd86a');
export const big = bagPieces(['#f08aa0', '#b8244c', '#5c0828'], '#fff2b0');
export const wholeBag = ({ inside, front, lid }: BoxPieces): Svg => inside() + front() + lid();

const sheet = box(28, 12, 200, 232, 22);
/** A thing that heroes wear, on parchment with its owner's colour. */
export const thingCard = (thing: string, colour: string): Svg =>
  ink(sheet, 12, { filter: shadow(7, 6, 0.5) }) +
  path(sheet, { fill: lin(['#fff8e0', '#f0d8a8', '#d0a468']) }) +
  within(
    sheet,
    path(box(28, 12, 200, 44), { fill: colour }),
    path(box(28, 204, 200, 40), { fill: colour }),
    halo(128, 128, 96, '#ffffff', 0.95),
  ) +
  line(box(36, 20, 184, 216, 16), lin(FRAME.slice(0, 4)), 5) +
  at(44, 46, 168 / 256, noto(thing));

/** Whom it belongs to, in a frame of gold. */
export const heroPortrait = (hero: string, colour: string): Svg =>
  path(oval(128, 128, 118), { fill: INK, filter: shadow(8, 8, 0.5) }) +
  path(oval(128, 128, 112), { fill: lin(['#fff4c8', colour, '#2c1430']) }) +
  each(16, (i) =>
    line(`M128 128L${128 + 108 * Math.cos((i * Math.PI) / 8)} ${128 + 108 * Math.sin((i * Math.PI) / 8)}`, '#ffffff', 7, { opacity: 0.16 }),
  ) +
  at(32, 30, 0.75, noto(hero)) +
  line(oval(128, 128, 110), lin(FRAME.slice(0, 4)), 13);

/** A crossed pair of blades behind a crown: the mark of the armoury. */
export const emblem = (): Svg => at(10, 34, 0.88, noto('crossed-swords')) + at(66, -4, 0.48, noto('crown')) + glint(212, 56, 22);
