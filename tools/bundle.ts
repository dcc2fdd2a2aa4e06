import { resolve } from 'node:path';
import { build, type Plugin } from 'vite';

/**
 * The development client as a bundle, in the folder that is named. A page gets it in a tenth of the requests that single
 * modules take, and as small as players do: it loads in a tenth less time. With a second name, such as "index", it has only that
 * page, and is there in half the time.
 */
const [folder, page] = process.argv.slice(2) as [string, string | undefined];
const onlyPage: Plugin = {
  name: 'only-page',
  enforce: 'post',
  config: ({ build }) => void (build!.rolldownOptions!.input = resolve(`local/pages/${page}.html`)),
};

process.env['NODE_ENV'] = 'development'; // with the development screens
await build({
  mode: 'development',
  logLevel: 'error',
  plugins: page ? [onlyPage] : [],
  build: { outDir: resolve(folder), sourcemap: false, reportCompressedSize: false },
});
