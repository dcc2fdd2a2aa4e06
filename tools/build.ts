/**
 * `npm run build` makes the files for players in `dist/players`, and what leads from them back to the sources in `dist/maps`.
 * `npm run build 1 664` draws only these machines, and all pictures in one size: enough to try it. Apps are packed by `npm run app`.
 */

import { execFileSync } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { bundlePlayers } from './bundle-players.ts';

const players = 'dist/players';
await bundlePlayers(players, 'dist/maps/players');
const files = readdirSync(players, { recursive: true, encoding: 'utf8' }).filter((file) => /\.(js|html|css)$/.test(file));
const kb = (bytes: number) => `${(bytes / 1024).toFixed(1).padStart(9)} KB`;
for (const file of files.sort()) {
  const content = readFileSync(`${players}/${file}`);
  console.log(`${kb(content.length)} ${kb(gzipSync(content).length)} compressed  ${file}`);
}
execFileSync(process.execPath, ['--import', 'tsx', 'tools/assets/build.ts', `${players}/assets`, ...process.argv.slice(2)], {
  stdio: 'inherit',
});
