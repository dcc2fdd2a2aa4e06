import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

const silver = ['#ffffff', '#b9c6e6', '#6a7ab0'] as const;
const plate = { d: oval(128, 206, 112, 22), c: silver, soft: 4 };
/** A silver cover, and the plate without anything beneath it. */
const cover = (): Svg =>
  solid(
    [
      plate,
      { d: 'M28 196A100 128 0 0 1 228 196z', c: silver, soft: 7, seam: 6, gloss: ['M64 176A70 96 0 0 1 108 98A90 110 0 0 0 84 176z'] },
      { d: oval(128, 64, 17), c: silver, seam: 5 },
    ],
    { line: 13 },
  );
const emptyPlate = (): Svg =>
  solid(
    [
      { ...plate, d: oval(128, 150, 112, 44) },
      { d: oval(128, 144, 74, 25), c: ['#dfe6fa', '#ffffff', '#c4cee8'], seam: 4 },
    ],
    { line: 12 },
  );

/** Syrup that runs down over a tower. */
const syrup = (): Svg =>
  solid(
    [
      {
        d: `M0 0H160V190${Array.from({ length: 5 }, (_, i) => `Q${160 - i * 32 - 4} ${250 + ((i * 37) % 60)} ${144 - i * 32} ${250 + ((i * 37) % 60)}Q${160 - i * 32 - 28} ${250 + ((i * 37) % 60)} ${128 - i * 32} 190`).join('')}z`,
        c: ['#ffcf5a', '#e08a14', '#9a4c08'],
        soft: 6,
      },
    ],
    { line: 8 },
  ) + each(4, (i) => path(box(18 + i * 36, 16, 9, 110 + ((i * 29) % 50), 5), { fill: lin(['#fff6c8', '#ffcf5a']), opacity: 0.7 }));

export default [
  {
    machine: 355,
    name: 'Pancake Towers',
    level: 37,
    scenery: 'kitchen',
    light: 'yellow sunrise',
    frame: 'icing',
    symbols: ['pancakes', 'waffle', 'bacon', 'butter', 'blueberries'],
    tune: { beatsAMinute: 89, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 355 },
    moreSymbols: { bonus: cover },
    pictures: {
      cover: symbolDrawing(146, cover),
      plate: symbolDrawing(146, emptyPlate),
      pancakes: icon('pancakes', 146),
      syrup: drawing(160, 320, syrup),
    },
  },
] satisfies Face[];
