import type { Plugin } from 'vite';
import { serveAssets } from './serve.ts';

/** The game's assets at `/assets/` of the development server, made on request. */
export function assets(): Plugin {
  let stopServing: (() => Promise<void>) | undefined;
  return {
    name: 'assets',
    configureServer: (server) => void (stopServing = serveAssets(server)),
    hotUpdate() {
      return this.environment.name === 'ssr' ? [] : undefined; // the drawings run there, and are no page that could be reloaded
    },
    closeBundle: () => stopServing?.(),
  };
}
