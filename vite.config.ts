import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';

/** The launch pages, one for each way to start the game. */
const pages = ['index.html'];

export default defineConfig({
  root: 'local/pages',
  publicDir: false,
  clearScreen: false,
  server: { fs: { allow: ['../..'] } },
  build: {
    outDir: '../../dist',
    emptyOutDir: true,
    sourcemap: true,
    rolldownOptions: {
      input: pages.map((page) => fileURLToPath(new URL(`local/pages/${page}`, import.meta.url))),
      output: { keepNames: true },
    },
  },
});
