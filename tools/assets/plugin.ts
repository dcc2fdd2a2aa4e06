import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';
import { serveAssets } from './serve.ts';

/** The game's assets at `/assets/`: made on request by the development server, and all at once for a build. */
export function assets(): Plugin {
  let outDir: string;
  let isForPlayers = false;
  let stopServing: (() => Promise<void>) | undefined;
  return {
    name: 'assets',
    configResolved: ({ root, build, mode }) => void ([outDir, isForPlayers] = [resolve(root, build.outDir), mode !== 'development']),
    configureServer: (server) => void (stopServing = serveAssets(server)),
    hotUpdate() {
      return this.environment.name === 'ssr' ? [] : undefined; // the drawings run there, and are no page that could be reloaded
    },
    closeBundle: () => stopServing?.(),
    async writeBundle() {
      if (!isForPlayers) return;
      const build = spawn(process.execPath, ['--import', 'tsx', 'tools/assets/build.ts', `${outDir}/assets`], { stdio: 'inherit' });
      const [code] = await once(build, 'exit');
      if (code) throw new Error('The asset build failed; its messages stand above.');
    },
  };
}
