/*
 * Turns a texture file into what the renderer takes. Where the header gives a format number
 * without channel depths, the blocks are passed on as they are; where it names channels and their
 * bits, each pixel is spread to four bytes, RGBA. Premultiplied colours are only flagged on the
 * first path, but divided by their alpha on the second.
 */
import { sum } from '../../runtime/numbers.ts';
import type { TextureSource } from '../render/texture.ts';
import { astcFormats, blocksOf } from './compressed.ts';

const [magic, headerSize, PREMULTIPLIED] = [0x03525650, 52, 2];
/** WebGL's numbers by those of the file. */
const compressedFormats: Readonly<Record<number, number>> = {
  0: 0x8c01,
  1: 0x8c03,
  2: 0x8c00,
  3: 0x8c02,
  6: 0x8d64,
  7: 0x83f1,
  9: 0x83f2,
  11: 0x83f3,
  22: 0x9274,
  23: 0x9278,
  24: 0x9276,
  ...Object.fromEntries(astcFormats.map(({ format }, i) => [27 + i, format])),
};

/** The first level of a ".pvr" file of version 3, whose pixels are compressed, bytes or 16 bits each (such as 4444 or 565). */
export function readPvr(file: Uint8Array): TextureSource {
  // The file may be a view into a larger buffer, so its offset must go along.
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const u32 = (at: number) => view.getUint32(at, true);
  if (file.length < headerSize || u32(0) !== magic) throw new Error('This is no PVR file of version 3.');
  if (u32(12) === 0) {
    const format = compressedFormats[u32(8)];
    if (!format) throw new Error(`It has the compressed format ${u32(8)}, which the game can't draw.`);
    // The header has the height (24) before the width (28), and extra data of u32(48) bytes may
    // lie between it and the pixels.
    return { ...blocksOf(format, u32(28), u32(24), file.subarray(headerSize + u32(48))), isStraight: !(u32(4) & PREMULTIPLIED) };
  }
  const channels = [0, 1, 2, 3]
    .map((i) => ({ name: String.fromCharCode(file[8 + i]!), bits: file[12 + i]! }))
    .filter(({ bits }) => bits > 0);
  const size = sum(channels.map(({ bits }) => bits)) / 8;
  const isBytes = channels.every(({ bits }) => bits === 8);
  if (!isBytes && size !== 2) throw new Error(`Its pixels have ${channels.map(({ bits }) => bits).join(', ')} bits.`);
  const [height, width, start] = [u32(24), u32(28), headerSize + u32(48)];
  // The loops below rely on this: no pixel they read lies past the end.
  if (width * height === 0 || start + width * height * size > file.length) throw new Error(`It doesn't hold ${width}×${height} pixels.`);

  // A channel that the file lacks stays 255, so pixels without alpha are opaque.
  const data = new Uint8Array(width * height * 4).fill(255);
  let shift = 16;
  for (const [i, { name, bits }] of channels.entries()) {
    // The first channel has the highest bits: 565 gives the shifts 11, 5 and 0, and a red of 31
    // becomes 31 * 255 / 31 = 255.
    shift -= bits;
    const most = 2 ** bits - 1;
    for (const place of name === 'l' ? [0, 1, 2] : ['rgba'.indexOf(name)].filter((place) => place >= 0))
      for (let pixel = 0; pixel < width * height; pixel++) {
        const at = start + pixel * size;
        data[4 * pixel + place] = isBytes ? file[at + i]! : (((view.getUint16(at, true) >> shift) & most) * 255) / most;
      }
  }
  // The renderer multiplies all that it sends to the card.
  if (u32(4) & PREMULTIPLIED) for (let i = 0; i < data.length; i++) if (i % 4 < 3) data[i] = Math.min(255, (data[i]! * 255) / data[i | 3]!);
  return { width, height, data };
}
