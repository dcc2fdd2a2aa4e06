/** The two clients on which `npm run bench` measures. */

import { copyFileSync, existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { build, type Plugin, preview } from 'vite';
import { AssetSite } from '../tools/assets/site.ts';
import { bundleClient, openDoor, serveClient } from '../tools/serve.ts';
import type { Client, Run } from './row.ts';

/** Assets are drawn when a page first asks for them. From then on they are files like all others. */
function assetsOnDemand(folder: string): Plugin {
  const site = new AssetSite();
  const made = new Map<string, Promise<void>>();
  const make = async (path: string) => {
    const [target, file] = [`${folder}/assets/${path}`, await site.file(path)];
    if (file === undefined) return;
    mkdirSync(dirname(target), { recursive: true });
    if (typeof file === 'string') copyFileSync(file, target);
    else writeFileSync(target, file);
  };
  return {
    name: 'assets-on-demand',
    configurePreviewServer({ middlewares }) {
      middlewares.use('/assets/', (request, _, next) => {
        const [path = ''] = request.url!.slice(1).split('?');
        if (existsSync(`${folder}/assets/${path}`) && !made.has(path)) return next();
        if (!made.has(path)) made.set(path, make(path));
        made.get(path)!.then(() => next(), next);
      });
    },
  };
}

/** What players get. Besides, it has the pages that start the game on this computer, and the interface by which tests look at it. */
async function playersClient(): Promise<Client> {
  const folder = resolve('.cache/bench/players');
  await build({ mode: 'test', logLevel: 'error', build: { outDir: folder } });
  const plugins = [assetsOnDemand(folder)];
  return {
    folder,
    async open({ address }) {
      const proxy = { '/server': { target: address, ws: true } };
      const door = await preview({ logLevel: 'silent', plugins, build: { outDir: folder }, preview: { port: 0, proxy } });
      return { url: door.resolvedUrls!.local[0]!, close: () => door.close() };
    },
  };
}

async function developmentClient(): Promise<Client> {
  const [folder, assets] = await Promise.all([bundleClient(), serveClient({ forTests: true })]);
  return { folder, open: ({ address }) => openDoor(folder, assets.url, address) };
}

const clients = { players: playersClient, development: developmentClient };
const made = new Map<keyof typeof clients, Promise<Client>>();

export const fullRun: Run = {
  isQuick: false,
  client: (files) => made.get(files) ?? made.set(files, clients[files]()).get(files)!,
};
