import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, readdirSync, readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import sirv from 'sirv';
import type { Plugin } from 'vite';
import { sourcesOfAssets } from './assets-sources.ts';

/** A build that waits for the word. It has loaded its tools by then, so that a changed picture is there at once. */
const prepare = (): ChildProcess =>
  spawn(process.execPath, ['--import', 'tsx', 'tools/assets.ts', '--wait'], { stdio: ['ignore', 'inherit', 'inherit', 'ipc'] });
async function run(build = prepare()): Promise<void> {
  build.send('build');
  const [code] = await once(build, 'exit');
  if (code) throw new Error('The asset build failed; its messages stand above.');
}

/** Builds the game's assets and serves them at `/assets/`. Pictures change in the running game, a changed scene reloads the page. */
export function assets(): Plugin {
  let outDir: string;
  return {
    name: 'assets',
    configResolved: ({ root, build }) => void (outDir = resolve(root, build.outDir)),
    configureServer({ middlewares, watcher, ws, config }) {
      let ready = run();
      const complain = (error: Error) => config.logger.error(error.message);
      ready.catch(complain);
      const files = sirv('.cache/assets', { dev: true });
      middlewares.use('/assets', (request, response, next) => {
        const answer = () => files(request, response, next);
        ready.then(answer, answer);
      });

      if (!config.server.watch) return;

      let next = prepare();
      let changed = new Set<string>();
      const rebuild = async () => {
        const scenes = [...changed].some((file) => !file.startsWith('assets/'));
        changed = new Set();
        ready = run(next);
        next = prepare();
        await ready.then(() => ws.send(scenes ? { type: 'full-reload' } : { type: 'custom', event: 'assets' }), complain);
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
      await run();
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
