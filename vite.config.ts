import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { assets } from './tools/assets/plugin.ts';
import { preloads } from './tools/preloads.ts';
import { addressedFiles, addressedScripts, pageParts } from './tools/scripts-plugin.ts';
import { sharedFeatures } from './tools/shared-features.ts';
import { sharedFiles } from './tools/shared-files.ts';

/** What players get: the website's page, and what apps and the game open over it. */
const pages = ['site.html', 'captcha.html', 'kestrune.html', 'support-portal.html', 'vip-chat.html'];
/** One for each way to start the game on this computer, with stand-ins for the platforms. For developers, tests and measurements. */
const launchPages = ['index.html', 'phone.html', 'desktop.html', 'web.html'];

export default defineConfig(({ mode }) => ({
  root: 'local/pages',
  publicDir: false,
  clearScreen: false,
  plugins: [addressedFiles(), assets(), addressedScripts(), pageParts(), preloads(), sharedFeatures()],
  // All packages of the client are modules already; bundling them first would only cost a reload.
  optimizeDeps: { noDiscovery: true },
  server: { fs: { allow: ['../..'], deny: ['.env', '.env.*', '*.{crt,pem}', '**/.git/**', '*.db', '*.db-*'] } },
  worker: { format: 'es' }, // the game on a phone loads its parts one by one, as in a page
  build: {
    outDir: '../../dist/players',
    emptyOutDir: true,
    sourcemap: 'hidden',
    target: ['chrome111', 'edge111', 'firefox115', 'safari16.4', 'ios16.4'], // the oldest with `toSorted`, which nothing translates
    rolldownOptions: {
      // A feature's api loads on demand what its index imports, and that comes on demand, too.
      checks: { ineffectiveDynamicImport: false },
      input: Object.fromEntries(
        [...pages, ...(['production', 'acceptance'].includes(mode) ? [] : launchPages)].map((page) => [
          page.replace('.html', ''),
          fileURLToPath(new URL(`local/pages/${page}`, import.meta.url)),
        ]),
      ),
      output: {
        keepNames: true, // error messages and logs name classes
        ...sharedFiles,
      },
    },
  },
}));
