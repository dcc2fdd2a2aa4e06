/** The development client as a bundle, in the folder that is named. A page gets it in a tenth of the requests that single modules take. */

import { resolve } from 'node:path';
import { build } from 'vite';

process.env['NODE_ENV'] = 'development'; // with the development screens
await build({
  mode: 'development',
  logLevel: 'error',
  build: { outDir: resolve(process.argv[2]!), minify: false, sourcemap: false, reportCompressedSize: false },
});
