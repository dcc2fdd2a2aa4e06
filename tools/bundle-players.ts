import { mkdirSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { build } from 'vite';

/**
 * The client as players get it, without its assets. What leads from it back to the sources stays apart: it is for
 * developers. In the mode "acceptance", tests can find what is on the screen.
 */
export async function bundlePlayers(players: string, maps: string, mode: 'production' | 'acceptance' = 'production'): Promise<void> {
  await build({ mode, logLevel: 'warn', build: { outDir: resolve(players) } });
  renameSync(`${players}/site.html`, `${players}/index.html`);
  rmSync(maps, { recursive: true, force: true });
  for (const file of readdirSync(players, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.map'))) {
    mkdirSync(dirname(`${maps}/${file}`), { recursive: true });
    renameSync(`${players}/${file}`, `${maps}/${file}`);
  }
}
