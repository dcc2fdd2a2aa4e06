import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg, within } from '../../../../assets/draw/svg.ts';

const faces = { plain: ['#f4ddb8', '#c89c6c', '#7c5234'], golden: ['#fff4a8', '#ffbc24', '#b0620c'] } as const;
export type StoneFace = keyof typeof faces;

/** A hewn stone, 118 × 74. */
export const stone = (face: StoneFace): Svg => {
  const block = box(3, 3, 112, 68, 13);
  return (
    solid([{ d: block, c: faces[face], soft: 6 }], { line: 7 }) +
    within(
      block,
      line('M14 24L34 16L46 26M78 52L92 44L108 50M60 8L66 20', '#4c2c18', 3, { opacity: 0.35 }),
      path(box(12, 9, 94, 12, 6), { fill: '#ffffff', opacity: 0.35 }),
    )
  );
};
/** What flies away from a smashed one. */
export const shard = (i: number): Svg => {
  const shapes = [[[30, 40], [200, 10], [236, 150], [110, 236]], [[20, 90], [150, 20], [220, 190]], [[60, 20], [230, 70], [170, 230], [30, 170]]] as const; // prettier-ignore
  return solid([{ d: poly(shapes[i % 3]!), c: faces.plain, soft: 8 }]);
};

/** Battlements on a dark core: what the stones lie before, and what is seen through the holes. */
export function core(width: number, height: number): Svg {
  const tooth = 62;
  const teeth = Math.round(width / 99);
  const toothStep = (width - 24 - tooth) / (teeth - 1);
  const inside = box(20, 48, width - 40, height - 68, 10);
  /** Old masonry in the dark. */
  const layer = (i: number) =>
    line(`M0 ${52 + i * 44}H${width}`, '#7c4c30', 4, { opacity: 0.4 }) +
    each(Math.ceil(width / 92), (n) => line(`M${(n + (i % 2) / 2) * 92} ${54 + i * 44}v40`, '#7c4c30', 4, { opacity: 0.4 }));
  return (
    solid([{ d: box(4, 30, width - 8, height - 34, 16), c: ['#8c6444', '#5c3c28', '#341c14'], soft: 8 }], { line: 10 }) +
    each(teeth, (i) => solid([{ d: box(12 + i * toothStep, 2, tooth, 44, 8), c: faces.plain, soft: 5 }], { line: 7, drop: false })) +
    path(inside, { fill: lin(['#24100c', '#4c2418']), stroke: INK, 'stroke-width': 5 }) +
    within(inside, each(Math.ceil(height / 44), layer))
  );
}

export const ram = (): Svg => noto('ram');
export const ogre = (): Svg => noto('ogre');
export const treasure = (): Svg => halo(128, 140, 126, '#ffe870', 0.9) + at(20, 40, 0.84, noto('crown')) + glint(196, 66, 26);
export const horn = (): Svg => noto('postal-horn');
