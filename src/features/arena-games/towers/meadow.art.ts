import { darker, INK, lighter } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg, within } from '../../../../assets/draw/svg.ts';

/** Whose a tower is: the hedgehog's, the turtle's, the pig's. */
export const owners = { blue: '#3c7cf0', green: '#2cb45c', pink: '#f0609c' } as const;
export type Owner = keyof typeof owners;

/** A mown green on which all towers stand. */
export function green(width: number, height: number): Svg {
  const edge = box(8, 8, width - 16, height - 16, Math.min(width, height) * 0.2);
  return (
    solid([{ d: edge, c: ['#c8f084', '#74c448', '#2c8038'], soft: 9 }], { line: 10 }) +
    within(
      edge,
      each(Math.ceil(height / 70), (i) => path(box(0, 24 + i * 70, width, 35), { fill: '#ffffff', opacity: 0.1 })),
    )
  );
}

/** A round of turf with its stakes, 150 × 64. */
export const plot = (): Svg =>
  solid([{ d: oval(75, 34, 70, 27), c: ['#d8f08a', '#8cc04c', '#4c7c28'], soft: 5 }], { line: 7 }) +
  path(oval(75, 33, 48, 16), { fill: '#c89c60', stroke: '#7c5430', 'stroke-width': 4 }) +
  each(5, (i) => path(box(20 + i * 27, 22 + (i % 2) * 24, 6, 18, 3), { fill: '#fff0c8', stroke: INK, 'stroke-width': 2 }));

/** One floor of a tower, 104 × 62. */
export const floor = (): Svg =>
  solid([{ d: box(5, 4, 94, 54, 8), c: ['#fff4dc', '#d8bc94', '#8c6c4c'], soft: 6 }], { line: 7 }) +
  path(box(42, 18, 20, 34, 10), { fill: lin(['#3c2448', '#6c4468']), stroke: INK, 'stroke-width': 4 }) +
  path('M14 20H32M72 16H92M16 44H30M76 42H90', {
    fill: 'none',
    stroke: '#8c6c4c',
    'stroke-width': 4,
    'stroke-linecap': 'round',
    opacity: 0.6,
  });

/** The roof in its owner's colour, with a flag, 124 × 112. */
export const roof = (owner: Owner): Svg => {
  const colour = owners[owner];
  const tones = [lighter(colour, 0.5), colour, darker(colour, 0.45)];
  return (
    path(box(59, 4, 6, 52, 3), { fill: '#8c5c34', stroke: INK, 'stroke-width': 3 }) +
    solid(
      [
        { d: 'M64 6L112 18L64 34z', c: tones, soft: 3 },
        {
          d: poly([
            [62, 46],
            [116, 106],
            [8, 106],
          ]),
          c: tones,
          soft: 6,
          seam: 5,
        },
      ],
      { line: 7 },
    )
  );
};
export const flag = (owner: Owner): Svg => {
  const colour = owners[owner];
  return solid([
    { d: box(46, 20, 18, 220, 9), c: ['#ffe2a8', '#c88444', '#6c3c18'], soft: 4 },
    { d: 'M64 34Q120 10 160 44T236 50V154Q190 178 150 148T64 142z', c: [lighter(colour, 0.5), colour, darker(colour, 0.45)], soft: 8 },
  ]);
};
/** The knight, with a pot for a helmet. */
export const hedgehog = (): Svg => noto('hedgehog') + at(26, -6, 0.42, noto('crown'));
