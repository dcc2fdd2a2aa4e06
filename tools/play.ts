/** `npm run play` plays what `npm run build` has made, as players get it, against the game server of this computer. */

import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import { serve } from './serve.ts';

if (!existsSync('dist/players/index.html')) {
  console.error('There is no build yet: run `npm run build` first, or `npm run build 1 664` for two machines only.');
  process.exit(1);
}
const { url } = await serve({ port: Number(process.env['PORT'] ?? 4173), built: resolve('dist/players') });
console.log(`\n  Play the build at ${url}\n`);
