import { cpSync, readdirSync, readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import sirv from 'sirv';
import type { Plugin } from 'vite';
import { buildAssets, prepareAssets } from './run.ts';
import { sourcesOfAssets } from './sources.ts';

/** Builds the game's assets and serves them at `/assets/`. Pictures change in the running game, a changed scene reloads the page. */
export function assets(): Plugin {
  let outDir: string;
  return {
    name: 'assets',
    configResolved: ({ root, build }) => void (outDir = resolve(root, build.outDir)),
    configureServer({ middlewares, watcher, ws, config }) {
      let ready = buildAssets();
      const complain = (error: Error) => config.logger.error(error.message);
      ready.catch(complain);
      const files = sirv('.cache/assets', { dev: true });
      middlewares.use('/assets', (request, response, next) => {
        const answer = () => files(request, response, next);
        ready.then(answer, answer);
      });

      if (!config.server.watch) return;

      prepareAssets();
      let changed = new Set<string>();
      const rebuild = async () => {
        const scenes = [...changed].some((file) => !file.startsWith('assets/'));
        changed = new Set();
        ready = buildAssets();
        await ready.then(() => ws.send(scenes ? { type: 'full-reload' } : { type: 'custom', event: 'assets' }), complain);
        prepareAssets();
      };
      let building = Promise.resolve();
      watcher.add(['assets', 'src', 'tools'].map((folder) => resolve(folder)));
      watcher.on('all', (_, path) => {
        const file = relative('.', path).replaceAll('\\', '/');
        if (!sourcesOfAssets().has(file)) return;
        if (changed.size === 0) building = building.then(rebuild);
        changed.add(file);
      });
    },
    async closeBundle() {
      await buildAssets();
      // Versions that no list names any more stay behind.
      const lists = readdirSync('.cache/assets')
        .filter((set) => set.endsWith('W'))
        .map((set) => readFileSync(`.cache/assets/${set}/tiny.assets.json`, 'utf8'));
      const isNamed = (path: string) => {
        const [version] = /(?<=[/\\])1\.\d+\.\d+$/.exec(path) ?? [];
        return !version || lists.some((list) => list.includes(`"${version}"`));
      };
      cpSync('.cache/assets', `${outDir}/assets`, { recursive: true, filter: isNamed });
    },
  };
}
