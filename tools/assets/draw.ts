/** The costly steps of drawing; each may run in a process of its own. */

import { readFileSync, writeFileSync } from 'node:fs';
import { deflateRawSync, inflateRawSync } from 'node:zlib';
import { Resvg } from '@resvg/resvg-js';
import sharp from 'sharp';
import type { Frame, ImageEntry } from '../../src/engine/content/package.ts';
import { sum } from '../../src/runtime/numbers.ts';

// The package's main file calls itself a module without being one.
const packing = 'maxrects-packer/dist/maxrects-packer.mjs';
const { MaxRectsPacker }: typeof import('maxrects-packer') = await import(/* @vite-ignore */ packing);

sharp.concurrency(1); // each core has a process already

/** A drawn picture: its colours, and where it lies in what was drawn; its transparent edge is cut off. */
interface Pixels {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly rgba: Uint8Array;
}

export interface Draw {
  readonly svg: string;
  readonly scale: number;
  /** Where to keep the pixels. */
  readonly file: string;
}
export function draw({ svg, scale, file }: Draw): void {
  const { pixels, width, height } = new Resvg(svg, { fitTo: { mode: 'zoom', value: scale }, font: { loadSystemFonts: false } }).render();
  write(file, trim(pixels, width, height));
}

export interface Shrink {
  readonly from: string;
  /** A part of 1. */
  readonly by: number;
  readonly file: string;
}
export async function shrink({ from, by, file }: Shrink): Promise<void> {
  const fine = read(from);
  const [x, y, width, height] = [fine.x, fine.y, fine.width, fine.height].map((length) => Math.round(length * by)) as Four;
  const image = sharp(fine.rgba, { raw: { width: fine.width, height: fine.height, channels: 4 } });
  write(file, { x, y, width, height, rgba: await image.resize(width, height, { fit: 'fill' }).raw().toBuffer() });
}

export interface Save {
  readonly svg: string;
  readonly zoom: number;
  readonly file: string;
}
/** A picture file of its own. */
export async function save({ svg, zoom, file }: Save): Promise<void> {
  const { pixels, width, height } = new Resvg(svg, { fitTo: { mode: 'zoom', value: zoom }, font: { loadSystemFonts: false } }).render();
  const image = sharp(pixels, { raw: { width, height, channels: 4, premultiplied: true } });
  writeFileSync(
    file,
    await (file.endsWith('.png') ? image.png() : image.toFormat(file.endsWith('.jpg') ? 'jpeg' : 'webp', { quality: 82 })).toBuffer(),
  );
}

type Four = [number, number, number, number];
function write(file: string, { x, y, width, height, rgba }: Pixels): void {
  writeFileSync(file, Buffer.concat([Buffer.from(new Int32Array([x, y, width, height]).buffer), deflateRawSync(rgba, { level: 1 })]));
}
function read(file: string): Pixels {
  const bytes = readFileSync(file);
  const [x, y, width, height] = [0, 4, 8, 12].map((at) => bytes.readInt32LE(at)) as Four;
  return { x, y, width, height, rgba: inflateRawSync(bytes.subarray(16)) };
}

/** Cuts the transparent edge off, and undoes the multiplication with alpha. */
function trim(pixels: Uint8Array, width: number, height: number): Pixels {
  let [left, top, right, bottom] = [width, height, 0, 0];
  for (let y = 0, alpha = 3; y < height; y++)
    for (let x = 0; x < width; x++, alpha += 4) {
      if (pixels[alpha]! < 2) continue;
      if (x < left) left = x;
      if (x >= right) right = x + 1;
      if (y < top) top = y;
      bottom = y + 1;
    }
  const [w, h] = [Math.max(1, right - left), Math.max(1, bottom - top)];
  const rgba = new Uint8Array(w * h * 4);
  for (let y = 0; y < h; y++) {
    const from = ((top + y) * width + left) * 4;
    rgba.set(pixels.subarray(from, from + w * 4), y * w * 4);
  }
  for (let i = 0; i < rgba.length; i += 4) {
    const alpha = rgba[i + 3]!;
    if (alpha === 0 || alpha === 255) continue;
    for (let channel = i; channel < i + 3; channel++) rgba[channel] = Math.min(255, Math.round((rgba[channel]! * 255) / alpha));
  }
  return { x: left, y: top, width: w, height: h, rgba };
}

export interface Pack {
  /** Of the texture; a second one, should they not fit on one, gets a number. */
  readonly name: string;
  readonly folder: string;
  /** Pixels for one design unit. */
  readonly scale: number;
  /** To make the files small: 0 to 6. */
  readonly effort: number;
  readonly pictures: readonly PackedPicture[];
}
export interface PackedPicture {
  readonly name: string;
  readonly file: string;
  readonly size: readonly [number, number];
  readonly over: number;
  readonly scale: number;
  readonly slice?: Frame['slice'];
}
export interface Packed {
  readonly images: readonly ImageEntry[];
  readonly frames: Readonly<Record<string, Frame>>;
}

const side = 2048;
const gap = 2;

/** On the smallest square that takes them all, since the graphics card keeps a texture's empty corners, too. */
function tightest(parts: readonly { readonly pixels: Pixels }[]) {
  const longest = ({ pixels }: (typeof parts)[number]) => Math.max(pixels.width, pixels.height);
  const largestFirst = parts.toSorted((a, b) => longest(b) - longest(a));
  const area = sum(parts.map(({ pixels }) => pixels.width * pixels.height));
  for (let tried = Math.max(Math.sqrt(area), longest(largestFirst[0]!) + 3 * gap); ; tried *= 1.02) {
    const length = Math.min(side, Math.ceil(tried));
    const packer = new MaxRectsPacker(length, length, gap, { smart: true, pot: false, square: false, border: 1 });
    for (const part of largestFirst) packer.add(part.pixels.width, part.pixels.height, part);
    if (packer.bins.length === 1 || length === side) return packer.bins;
  }
}

/** Lays pictures beside each other on as few textures as possible, and writes these. */
export async function pack({ name: sheet, folder, scale, effort, pictures }: Pack): Promise<void> {
  const bins = tightest(pictures.map((picture) => ({ picture, pixels: read(picture.file) })));
  const frames: Record<string, Frame> = {};
  const images = bins.map(async ({ width, height, rects }, i): Promise<ImageEntry> => {
    const name = i ? `${sheet}-${i}` : sheet;
    const texture = Buffer.alloc(width * height * 4);
    for (const { x, y, data } of rects) {
      const { picture, pixels }: { readonly picture: PackedPicture; readonly pixels: Pixels } = data;
      for (let row = 0; row < pixels.height; row++)
        texture.set(pixels.rgba.subarray(row * pixels.width * 4, (row + 1) * pixels.width * 4), ((y + row) * width + x) * 4);
      const offset = [pixels.x / picture.scale - picture.over, pixels.y / picture.scale - picture.over].map(round3) as [number, number];
      frames[picture.name] = {
        texture: name,
        at: [x, y, pixels.width, pixels.height],
        size: picture.size,
        ...((offset[0] || offset[1]) && { offset }),
        ...(picture.slice && { slice: picture.slice }),
        ...(picture.scale !== scale && { scale: picture.scale }),
      };
    }
    const image = sharp(texture, { raw: { width, height, channels: 4 } });
    // On dense screens nobody sees a single pixel, and there are four times as many to download. Glow needs many steps of alpha:
    // with half as many, a halo has rings.
    const { size } = await image
      .webp({
        preset: 'drawing',
        quality: scale > 1 ? 66 : 84,
        alphaQuality: 77,
        smartSubsample: rects.length > 1 && scale <= 1,
        effort,
      })
      .toFile(`${folder}/${name}.webp`);
    return { name, type: 'image', url: `${name}.webp`, size };
  });
  const packed: Packed = { images: await Promise.all(images), frames };
  writeFileSync(`${folder}/packed.json`, JSON.stringify(packed));
}
const round3 = (value: number) => Math.round(value * 1000) / 1000;
