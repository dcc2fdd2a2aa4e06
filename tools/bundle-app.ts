/** Bundles an app in a process of its own, so that a server goes on meanwhile: the folder, then the store. Tests can find what is on its screen. */

import { bundleApp } from './bundle-players.ts';

const [folder, store] = process.argv.slice(2) as [string, Parameters<typeof bundleApp>[2]];
await bundleApp(`${folder}/app`, `${folder}/maps`, store, 'acceptance');
