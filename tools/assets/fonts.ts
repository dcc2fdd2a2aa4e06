import { readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { inflateSync } from 'node:zlib';
import type { FontEntry } from '../../src/engine/content/package.ts';
import { hash, kept } from './kept.ts';

const { resolve } = createRequire(import.meta.url);

/** Its name for text styles, and its file in a font package. */
type Font = readonly [name: string, file: string];

/** The game reads the smaller file as it is. With the other, a phone's host writes the letters that the game's fonts lack. */
export async function fontOf([name, file]: Font): Promise<{
  readonly entry: FontEntry;
  readonly files: readonly (readonly [url: string, file: string])[];
}> {
  const url = name.toLowerCase().replaceAll(' ', '-');
  const [woff, ttf] = [`${url}.woff`, `${url}.ttf`];
  const small = resolve(`${file}.woff`);
  const folder = await kept(`font-${hash(readFileSync(small))}`, (folder) =>
    writeFileSync(`${folder}/font.ttf`, unpacked(readFileSync(small))),
  );
  return {
    entry: { name, type: 'font', urls: { woff, ttf } },
    files: [
      [woff, small],
      [ttf, `${folder}/font.ttf`],
    ],
  };
}

/** A WOFF holds the tables of a TTF, each of them packed for itself. */
function unpacked(woff: Buffer): Buffer {
  const count = woff.readUInt16BE(12);
  const [head, entry, packedEntry] = [12, 16, 20];
  const directory = Buffer.alloc(head + entry * count);
  const power = Math.floor(Math.log2(count));
  woff.copy(directory, 0, 4, 8);
  for (const [at, value] of [count, 2 ** power * 16, power, (count - 2 ** power) * 16].entries())
    directory.writeUInt16BE(value, 4 + 2 * at);

  const tables: Buffer[] = [];
  let end = directory.length;
  for (let i = 0; i < count; i++) {
    const from = 44 + packedEntry * i;
    const to = head + entry * i;
    const [offset, packedSize, size, checksum] = [4, 8, 12, 16].map((field) => woff.readUInt32BE(from + field)) as [
      number,
      number,
      number,
      number,
    ];
    const packed = woff.subarray(offset, offset + packedSize);
    const table = Buffer.alloc(Math.ceil(size / 4) * 4);
    (packedSize < size ? inflateSync(packed) : packed).copy(table);
    woff.copy(directory, to, from, from + 4);
    for (const [at, value] of [checksum, end, size].entries()) directory.writeUInt32BE(value, to + 4 + 4 * at);
    tables.push(table);
    end += table.length;
  }
  return Buffer.concat([directory, ...tables]);
}
