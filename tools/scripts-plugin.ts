import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';

/** Scripts that an app loads by their address: `/client/<name>.js`. In each worker it begins with the bridge for workers. */
export const scripts: Readonly<Record<string, string>> = {
  'client/bridge': 'src/native/bridge/main.ts',
  'client/worker-bridge': 'src/native/bridge/worker-context.ts',
  'client/early-preloader': 'src/startup/early/main.ts',
  'client/late-preloader': 'src/startup/late/main.ts',
  'client/game': 'src/app/client.ts',
};
/** Players get it from its makers. */
const foreignScripts = { 'client/external-machine': 'local/external-machine/main.ts' };
const allScripts = { ...scripts, ...foreignScripts };

/** Gives these scripts fixed addresses, in the build as on the development server. */
export const addressedScripts = (): Plugin => ({
  name: 'addressed-scripts',
  config: (_, { mode }) => ({
    build: {
      rolldownOptions: {
        input: Object.fromEntries(
          Object.entries(mode === 'development' ? allScripts : scripts).map(([name, file]) => [name, resolve(file)]),
        ),
        output: { entryFileNames: ({ name }) => (name in allScripts ? '[name].js' : 'assets/[name]-[hash].js') },
      },
    },
  }),
  configureServer({ middlewares }) {
    middlewares.use((request, _, next) => {
      const [, name = ''] = /^\/(client\/[\w-]+)\.js/.exec(request.url ?? '') ?? [];
      const file = (allScripts as typeof scripts)[name];
      if (file) request.url = `/@fs${resolve(file)}`;
      next();
    });
  },
});

/** Files that are asked for by an address of their own, and go there as they are. */
const loginAssets = 'assets/configs/login_assets.json';
const plainFiles: Readonly<Record<string, readonly [source: string, type: string]>> = {
  [loginAssets]: ['assets/stills/login_assets.json', 'application/json'],
  'recaptcha/api': ['local/pages/captcha-widget.js', 'text/javascript'],
};

export const addressedFiles = (): Plugin => ({
  name: 'addressed-files',
  configureServer({ middlewares }) {
    for (const [address, [source, type]] of Object.entries(plainFiles))
      middlewares.use(`/${address}`, (_, response) => response.setHeader('Content-Type', type).end(readFileSync(source)));
  },
  generateBundle() {
    this.emitFile({ type: 'asset', fileName: loginAssets, source: readFileSync(plainFiles[loginAssets]![0]) });
  },
});

/** What several pages share lies in a file beside them, and takes the place of `<!-- name.part.html -->`. */
export const withParts = (page: string, file: string): string =>
  page.replaceAll(/<!-- (\w+\.part\.html) -->/g, (_, part: string) => readFileSync(resolve(file, '..', part), 'utf8'));

export const pageParts = (): Plugin => ({
  name: 'page-parts',
  transformIndexHtml: { order: 'pre', handler: (page, { filename }) => withParts(page, filename) },
});
