import { readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { FontEntry } from '../../src/engine/content/package.ts';
import { elsewhere } from './cores.ts';
import { hash, kept } from './kept.ts';

const { resolve } = createRequire(import.meta.url);
const tools = new URL('../fonts.ts', import.meta.url);
const version = hash(readFileSync(tools), readFileSync('src/engine/text/font-file.ts'));

/** Its name for text styles, and its file in a font package. */
type Font = readonly [name: string, file: string];

const keyOfFont = ([name, file]: Font) => `font-${hash(version, name, readFileSync(resolve(`${file}.woff`)))}`;

export async function fontOf([name, file]: Font): Promise<{ readonly entry: FontEntry; readonly folder: string }> {
  const url = `${name.toLowerCase().replaceAll(' ', '-')}.font`;
  const folder = await kept(keyOfFont([name, file]), async (folder) => {
    const bytes = await elsewhere<Uint8Array>(tools, 'fontFile', resolve(`${file}.woff`));
    writeFileSync(`${folder}/${url}`, bytes);
  });
  return { entry: { name, type: 'font', url }, folder };
}
