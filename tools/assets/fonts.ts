import { createRequire } from 'node:module';
import type { FontEntry } from '../../src/engine/content/package.ts';

const { resolve } = createRequire(import.meta.url);

/** Its name for text styles, and its file in a font package. */
type Font = readonly [name: string, file: string];

/** The game reads the file as it is. */
export function fontOf([name, file]: Font): { readonly entry: FontEntry; readonly url: string; readonly file: string } {
  const url = `${name.toLowerCase().replaceAll(' ', '-')}.woff`;
  return { entry: { name, type: 'font', urls: { woff: url } }, url, file: resolve(`${file}.woff`) };
}
