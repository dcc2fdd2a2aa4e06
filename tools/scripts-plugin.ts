import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';

/** Scripts that an app loads by their address, one after the other: `/client/<name>.js`. */
const scripts: Readonly<Record<string, string>> = {
  'client/early-preloader': 'src/startup/early/main.ts',
  'client/late-preloader': 'src/startup/late/main.ts',
  'client/game': 'src/app/client.ts',
};

/** Gives these scripts fixed addresses, in the build as on the development server. */
export const addressedScripts = (): Plugin => ({
  name: 'addressed-scripts',
  config: () => ({
    build: {
      rolldownOptions: {
        input: Object.fromEntries(Object.entries(scripts).map(([name, file]) => [name, resolve(file)])),
        output: { entryFileNames: ({ name }) => (name in scripts ? '[name].js' : 'assets/[name]-[hash].js') },
      },
    },
  }),
  configureServer({ middlewares }) {
    middlewares.use((request, _, next) => {
      const [, name = ''] = /^\/(client\/[\w-]+)\.js/.exec(request.url ?? '') ?? [];
      const file = scripts[name];
      if (file) request.url = `/@fs${resolve(file)}`;
      next();
    });
  },
});

/** What several pages share lies in a file beside them, and takes the place of `<!-- name.part.html -->`. */
export const pageParts = (): Plugin => ({
  name: 'page-parts',
  transformIndexHtml: {
    order: 'pre',
    handler: (page, { filename }) =>
      page.replaceAll(/<!-- (\w+\.part\.html) -->/g, (_, part: string) => readFileSync(resolve(filename, '..', part), 'utf8')),
  },
});
