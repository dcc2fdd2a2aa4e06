import { spawn } from 'node:child_process';
import { cpSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import sirv from 'sirv';
import type { Plugin } from 'vite';

/** Where pictures, sounds and scenes are made from. */
const sources = /^(assets\/|src\/engine\/(content|scenes)\/|src\/\w+\/look\/|src\/machines\/\d+\/|tools\/assets|.*\.scene\.ts$)/;

const build = () =>
  new Promise<void>((done, failed) => {
    const run = spawn(process.execPath, ['--import', 'tsx', 'tools/assets.ts'], { stdio: ['ignore', 'inherit', 'inherit'] });
    run.on('exit', (code) => (code ? failed(new Error('The asset build failed; its messages stand above.')) : done()));
  });

/** Builds the game's assets and serves them at `/assets/`; a change reloads the page. */
export function assets(): Plugin {
  let outDir: string;
  return {
    name: 'assets',
    configResolved: ({ root, build }) => void (outDir = resolve(root, build.outDir)),
    configureServer({ middlewares, watcher, ws, config }) {
      let ready = build();
      const complain = (error: Error) => config.logger.error(error.message);
      ready.catch(complain);
      const files = sirv('.cache/assets', { dev: true });
      middlewares.use('/assets', (request, response, next) => {
        const answer = () => files(request, response, next);
        ready.then(answer, answer);
      });

      let building = false;
      let again = false;
      const rebuild = async () => {
        again = building;
        if (building) return;
        building = true;
        ready = build();
        await ready.then(() => ws.send({ type: 'full-reload' }), complain);
        building = false;
        if (again) await rebuild();
      };
      watcher.add(['assets', 'src', 'tools'].map((folder) => resolve(folder)));
      watcher.on('all', (_, file) => {
        if (sources.test(relative('.', file).replaceAll('\\', '/'))) void rebuild();
      });
    },
    async closeBundle() {
      await build();
      cpSync('.cache/assets', `${outDir}/assets`, { recursive: true });
    },
  };
}
