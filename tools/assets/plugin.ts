import { cpSync, readdirSync, readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import sirv from 'sirv';
import type { Plugin } from 'vite';
import type { Looks } from './draft.ts';
import { buildAssets, prepareAssets, touchUpAssets } from './run.ts';
import { sourcesOfAssets } from './sources.ts';

/** Builds the game's assets and serves them at `/assets/`. Pictures change in the running game, a changed scene reloads the page. */
export function assets(): Plugin {
  let outDir: string;
  return {
    name: 'assets',
    configResolved: ({ root, build }) => void (outDir = resolve(root, build.outDir)),
    configureServer(server) {
      const { middlewares, watcher, ws, config } = server;
      let ready = buildAssets();
      const complain = (error: Error) => config.logger.error(error.message);
      ready.catch(complain);
      const files = sirv('.cache/assets', { dev: true });
      /** The sets of textures that somebody looks at. */
      const seen = new Set<number>();
      middlewares.use('/assets', (request, response, next) => {
        const [set] = /(?<=^\/)\d+(?=W\/)/.exec(request.url ?? '') ?? [];
        if (set) seen.add(Number(set));
        const answer = () => files(request, response, next);
        ready.then(answer, answer);
      });

      if (!config.server.watch) return;

      // Loaded through the server, which reads again only what has changed.
      const drafts = () => server.ssrLoadModule(resolve('tools/assets/draft.ts')) as Promise<typeof import('./draft.ts')>;
      let shown: Looks = new Set();
      const renew = () => ws.send({ type: 'custom', event: 'assets' });
      const redraw = async () => {
        await touchUpAssets(async () => (await drafts()).draft(shown, [...seen])).then(renew, complain);
        await buildAssets().then(renew);
      };
      const reload = () => (ready = buildAssets()).then(() => ws.send({ type: 'full-reload' }));
      const prepare = async () => {
        prepareAssets();
        shown = (await drafts()).looks();
      };

      let changed = new Set<string>();
      const rebuild = () => {
        const isScene = [...changed].some((file) => !file.startsWith('assets/'));
        changed = new Set();
        return (isScene ? reload() : redraw()).then(prepare).catch(complain);
      };
      let building = ready.then(prepare, () => {}).catch(complain);
      watcher.add(['assets', 'src', 'tools'].map((folder) => resolve(folder)));
      watcher.on('all', (_, path) => {
        const file = relative('.', path).replaceAll('\\', '/');
        if (!sourcesOfAssets().has(file)) return;
        server.environments.ssr.moduleGraph.onFileChange(path); // by itself it does so a moment too late
        if (changed.size === 0) building = building.then(rebuild);
        changed.add(file);
      });
    },
    hotUpdate() {
      return this.environment.name === 'ssr' ? [] : undefined; // drafts are no page that could be reloaded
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
