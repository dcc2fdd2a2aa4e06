import { readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { build } from 'vite';

/** The files that players get, with their sizes. */
await build({ logLevel: 'warn' });
const files = readdirSync('dist', { recursive: true, encoding: 'utf8' }).filter((file) => /\.(js|html|css)$/.test(file));
const kb = (bytes: number) => `${(bytes / 1024).toFixed(1).padStart(9)} KB`;
for (const file of files.sort()) {
  const content = readFileSync(`dist/${file}`);
  console.log(`${kb(content.length)} ${kb(gzipSync(content).length)} compressed  ${file}`);
}
