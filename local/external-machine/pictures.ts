/** What the makers' own server has of pictures. `picture-files.ts` keeps them once they are drawn. */

import { FRAME } from '../../assets/draw/colours.ts';
import { frameSize } from '../../assets/draw/frames.ts';
import { label } from '../../assets/draw/letters.ts';
import { noto } from '../../assets/draw/noto.ts';
import { box } from '../../assets/draw/shapes.ts';
import { at, ink, lin, line, path, picture, type Svg, within } from '../../assets/draw/svg.ts';
import { tile as drawTile, heroesSize, tileSize } from '../../assets/draw/tile.ts';
import { tilePackage, worldPackage } from '../../assets/faces/packages.ts';
import { themeOf } from '../../assets/faces/theme.ts';
import type { Drawing } from '../../assets/package.ts';
import { save } from '../../tools/assets/draw.ts';
import { face } from './face.ts';
import type { PictureSet } from './picture-files.ts';
import { pays, symbols } from './rules.ts';

const { machine } = face;
const world = worldPackage(face).pictures!;
const drawn = (name: string): Drawing => world[`${machine}/${name}`]!;
const symbol = (name: string): Drawing => world[`symbols/${machine}-${name}`]!;
const fitted = ({ size: [width], draw }: Drawing, x: number, y: number, wide: number): Svg => at(x, y, wide / width, draw());

/** Pixels of one symbol, and how many stand beside each other. */
export const cell = 192;
export const columns = 5;

/** Pixels of the frame's picture round the reels' box. */
export const around = 40;

/** Tiles stand a little over their box, but a picture from the web ends there. So this one is smaller, and has no shadow. */
function tile(): Svg {
  const [width, height] = tileSize;
  const outline = 4;
  const framed = drawTile(themeOf(face), [width - 2 * outline, height - 2 * outline]);
  return (
    within(box(0, 0, width, height, 27), at(outline, outline, 1, framed)) +
    at(4, 30, (width - 8) / heroesSize[0], tilePackage(face).pictures![`tiles/${machine}/heroes`]!.draw())
  );
}

function payTable(): Svg {
  const [width, height] = [250, 140];
  const panel = box(8, 40, 804, 532, 30);
  return (
    ink(panel, 14) +
    path(panel, { fill: lin(['#4a2496', '#1c0a50']) }) +
    line(panel, lin(FRAME), 7) +
    fitted(drawn('logo'), 150, 2, 520) +
    symbols
      .slice(1)
      .map((name, i) => {
        const [x, y] = [44 + (i % 3) * width, 122 + Math.floor(i / 3) * height];
        const table = pays[i + 1]!.map((factor, more) => label(`${more + 3}× ${factor}`, x + 180, y + 44 + more * 36, 28)).join('');
        return fitted(symbol(name), x, y + 16, 116) + table;
      })
      .join('')
  );
}

type Pictures = Readonly<Record<string, readonly [width: number, height: number, draw: () => Svg, zoom?: number]>>;

/** By their sets. Those of one set are drawn together. */
const pictures: Readonly<Record<PictureSet, Pictures>> = {
  outside: {
    tile: [...tileSize, tile, 1.5],
    preloader: [560, 330, () => fitted(drawn('logo'), 0, 236, 560) + fitted(symbol('1'), 170, 8, 220)],
  },
  machine: {
    background: [1600, 720, drawn('background').draw],
    logo: [560, 96, () => at(0, 4, 1, drawn('logo').draw())],
    lantern: [128, 128, () => at(0, 0, 0.5, noto('red-paper-lantern'))],
    reel: [60, 180, drawn('reel').draw],
    frame: [frameSize[0] + 2 * around, frameSize[1] + 2 * around, () => at(around, around, 1, drawn('reel-frame').draw())],
    heroes: [640, 304, drawn('heroes').draw],
    symbols: [
      cell * columns,
      cell * Math.ceil(symbols.length / columns),
      () =>
        symbols.map((name, i) => fitted(symbol(name), (i % columns) * cell + 8, Math.floor(i / columns) * cell + 8, cell - 16)).join(''),
    ],
    paytable: [820, 580, payTable],
  },
};

/** Draws a set of them as WebP files. */
export async function drawPictures(set: PictureSet, folder: string): Promise<void> {
  for (const [name, [width, height, draw, zoom = 1]] of Object.entries(pictures[set]))
    await save({ svg: picture(width, height, draw), zoom, file: `${folder}/${name}.webp` });
}
