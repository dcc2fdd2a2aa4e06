import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { assets } from './tools/assets/plugin.ts';
import { addressedFiles, addressedScripts, pageParts } from './tools/scripts-plugin.ts';

/** The launch pages, one for each way to start the game. */
const pages = [
  'index.html',
  'phone.html',
  'desktop.html',
  'web.html',
  'captcha.html',
  'kestrune.html',
  'support-portal.html',
  'vip-chat.html',
];

export default defineConfig({
  root: 'local/pages',
  publicDir: false,
  clearScreen: false,
  plugins: [addressedFiles(), assets(), addressedScripts(), pageParts()],
  // All packages of the client are modules already; bundling them first would only cost a reload.
  optimizeDeps: { noDiscovery: true },
  server: { fs: { allow: ['../..'], deny: ['.env', '.env.*', '*.{crt,pem}', '**/.git/**', '*.db', '*.db-*'] } },
  worker: { format: 'es' }, // the game on a phone loads its parts one by one, as in a page
  build: {
    outDir: '../../dist',
    emptyOutDir: true,
    sourcemap: true,
    rolldownOptions: {
      input: Object.fromEntries(
        pages.map((page) => [page.replace('.html', ''), fileURLToPath(new URL(`local/pages/${page}`, import.meta.url))]),
      ),
      output: {
        keepNames: true, // error messages and logs name classes
      },
    },
  },
});
