import { oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import type { Svg } from '../../../../assets/draw/svg.ts';

const silver = ['#ffffff', '#b9c6e6', '#6a7ab0'] as const;
const plate = { d: oval(128, 206, 112, 22), c: silver, soft: 4 };
/** A silver cover, and the plate without anything beneath it. */
export const cover = (): Svg =>
  solid(
    [
      plate,
      { d: 'M28 196A100 128 0 0 1 228 196z', c: silver, soft: 7, seam: 6, gloss: ['M64 176A70 96 0 0 1 108 98A90 110 0 0 0 84 176z'] },
      { d: oval(128, 64, 17), c: silver, seam: 5 },
    ],
    { line: 13 },
  );
export const emptyPlate = (): Svg =>
  solid(
    [
      { ...plate, d: oval(128, 150, 112, 44) },
      { d: oval(128, 144, 74, 25), c: ['#dfe6fa', '#ffffff', '#c4cee8'], seam: 4 },
    ],
    { line: 12 },
  );
