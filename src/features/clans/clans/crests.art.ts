/*
 * Draws the shields of the clans, and cloths in their colours, as SVG text. A table gives each
 * crest a figure, a colour field, a cut and perhaps a silver rim; its place in the table, counted
 * from 1, is its id. `crest` and `ground` look up the same entry, so a shield and its cloth match
 * in colour and cut.
 */
import type { Tones } from '../../../../assets/draw/colours.ts';
import { glint, rays } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, lin, path, type Stop, type Svg, within } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

/**
 * The rim of crests marked `silver`; the others get `METAL`.
 */
const silver: readonly Stop[] = ['#ffffff', '#b8c8de', ['#6f84a6', 0.6], '#3c4c6c'];

/**
 * The order is light, full, dark, and both drawing functions take the tones apart by place.
 */
const fields = {
  blue: ['#8fe6ff', '#1c7cf0', '#0b3290'],
  red: ['#ff9c8c', '#e42444', '#7a0430'],
  green: ['#b4f890', '#1ca850', '#04542c'],
  purple: ['#e2a8ff', '#8a34e0', '#380a80'],
  teal: ['#a0fff0', '#0ca8a8', '#044858'],
  orange: ['#ffe08a', '#f07c10', '#8c2c04'],
  pink: ['#ffd0ec', '#ec4aa0', '#80105c'],
  night: ['#98a8ff', '#3c3cb0', '#101048'],
} as const satisfies Record<string, Tones>;

const outer = 'M128 10Q176 40 232 40V122Q232 206 128 248Q24 206 24 122V40Q80 40 128 10z';
/**
 * Lies within `outer` and leaves a rim of 24 at the sides and 32 at the top. It also clips the
 * rays and the cut, so they can't run over the metal.
 */
const inner = 'M128 42Q170 64 208 66V122Q208 186 128 220Q48 186 48 122V66Q86 64 128 42z';

/** What divides the field. */
const cuts = {
  plain: '',
  pale: box(128, 0, 128, 256),
  band: poly([[0, 150], [256, 40], [256, 116], [0, 226]]), // prettier-ignore
  chief: box(0, 0, 256, 98),
  cross: box(112, 0, 32, 256) + box(0, 104, 256, 32),
  point: poly([[128, 96], [256, 256], [0, 256]]), // prettier-ignore
} as const;

type Crest = readonly [figure: string, field: keyof typeof fields, cut: keyof typeof cuts, rim?: 'silver'];
/**
 * New crests belong at the end: one put in between would give all that follow another id, and so
 * another picture.
 */
const crests: readonly Crest[] = [
  ['crescent-moon', 'blue', 'plain'],
  ['lighthouse', 'teal', 'point'],
  ['red-paper-lantern', 'purple', 'band'],
  ['dolphin', 'blue', 'chief', 'silver'],
  ['owl', 'night', 'pale'],
  ['lobster', 'teal', 'cross'],
  ['teapot', 'red', 'pale', 'silver'],
  ['fox', 'green', 'band'],
  ['eagle', 'orange', 'chief'],
  ['high-voltage', 'purple', 'cross', 'silver'],
  ['crown', 'red', 'plain'],
  ['anchor', 'blue', 'band', 'silver'],
  ['lion', 'red', 'point'],
  ['rose', 'pink', 'pale'],
  ['four-leaf-clover', 'green', 'cross'],
  ['octopus', 'night', 'point', 'silver'],
  ['unicorn', 'pink', 'chief'],
  ['dragon-face', 'green', 'chief'],
  ['gem-stone', 'night', 'band'],
  ['fire', 'purple', 'point'],
  ['turtle', 'orange', 'pale', 'silver'],
  ['flamingo', 'teal', 'plain'],
  ['bear', 'orange', 'cross'],
  ['rocket', 'red', 'band', 'silver'],
];
/**
 * Texts from "1" to "24", one for each entry.
 */
export const crestIds: readonly string[] = crests.map((_, i) => String(i + 1));

/** Cloth in the colours of a clan's shield, 256 × 320, dark enough for white letters. */
export function ground(id: string): Svg {
  // Id "3" is entry 2, the lantern on purple with a band. An id outside `crestIds` finds no entry,
  // and taking it apart throws.
  const [, field, cut] = crests[Number(id) - 1]!;
  const [light, full, dark] = fields[field];
  // Eight stripes of 16, one every 32, so that they cover half of the 256.
  const folds = Array.from({ length: 8 }, (_, i) => box(i * 32, 0, 16, 320)).join('');
  // Later paths lie on top. The cuts are drawn for a field of 256, and 1.25 stretches that to the
  // full height of 320. `plain` is the empty text and adds nothing.
  return (
    path(box(0, 0, 256, 320), { fill: lin([full, dark]) }) +
    path(folds, { fill: light, opacity: 0.07 }) +
    at(0, 0, 1.25, cuts[cut] && path(cuts[cut], { fill: lin([light, full]), opacity: 0.16 }))
  );
}

/** The shield of a clan on a field of 256. */
export function crest(id: string): Svg {
  const [figure, field, cut, rim] = crests[Number(id) - 1]!;
  const [light, full, dark] = fields[field];
  // From back to front: rim and field, then rays and cut, the figure, and the glint over all.
  return (
    solid(
      [
        { d: outer, c: rim ? silver : METAL, soft: 6 },
        { d: inner, c: [light, full, dark], soft: 5, seam: 7 },
      ],
      { line: 12 },
    ) +
    within(inner, rays(128, 126, 170, 12, '#ffffff', 0.22), cuts[cut] && path(cuts[cut], { fill: lin([light, dark]), opacity: 0.6 })) +
    at(62, 62, 0.52, noto(figure)) +
    glint(196, 58, 22)
  );
}
