/**
 * `node tools/run.mjs faces` draws every machine, or those whose numbers follow: its world, its reels and the symbols that pay
 * most. Without a game it takes half a minute. No two of them should be mistaken for each other.
 */
import { Resvg } from '@resvg/resvg-js';
import sharp from 'sharp';
import { background } from '../assets/draw/background.ts';
import { label } from '../assets/draw/letters.ts';
import { at, each, picture, type Svg } from '../assets/draw/svg.ts';
import { reel } from '../assets/draw/ui/reels.ts';
import { bar } from '../assets/draw/ui/surfaces.ts';
import type { Face } from '../assets/faces/face.ts';
import { ownSymbols } from '../assets/faces/packages.ts';
import { themeOf } from '../assets/faces/theme.ts';
import { faces, registry } from '../src/machines/registry.ts';

const file = '.cache/faces.png';
const [width, height] = [1280, 720];
const [columns, gap] = [6, 6];
const cell = { width: 320, height: 180 };

function screenOf(face: Face): Svg {
  const theme = themeOf(face);
  const symbols = ownSymbols(face);
  const column = (place: number) =>
    reel(theme, face.frame) + each(3, (row) => at(4, row * 138 - 2, 142 / 256, symbols[1 + ((3 * place + 2 * row) % 5)]!()));
  return (
    background(theme, width, height) +
    each(5, (place) => at(249 + 158 * place, 156, 1, column(place))) +
    at(0, height - 102, 1, bar(width, 102, theme, 'above')) +
    label(`${face.machine} ${face.name}`, width / 2, height - 30, 56, { max: width - 80 })
  );
}

const numbers = process.argv.slice(2).map(Number);
const wanted = numbers.length > 0 ? faces.filter(({ machine }) => numbers.includes(machine)) : faces;
const unknown = numbers.filter((machine) => !registry[machine]);
if (unknown.length > 0) throw new Error(`There is no machine ${unknown.join(', ')}.`);

const parts = wanted.map((face, i) => ({
  input: new Resvg(
    picture(width, height, () => screenOf(face)),
    { font: { loadSystemFonts: false }, fitTo: { mode: 'width', value: cell.width } },
  )
    .render()
    .asPng(),
  left: (i % columns) * (cell.width + gap),
  top: Math.floor(i / columns) * (cell.height + gap),
}));
const rows = Math.ceil(wanted.length / columns);
await sharp({ create: { width: columns * (cell.width + gap), height: rows * (cell.height + gap), channels: 3, background: '#1c0a42' } })
  .composite(parts)
  .toFile(file);
console.log(file);
