/**
 * `npm run app amazon` packs the app for that store into `dist/app/amazon`, and the update for apps that players have into
 * `dist/updates`. A number after the store is the one set of pictures that the package gets, by the height of its screens:
 * `npm run app googleplay 480` is for weak devices. How to go on: `docs/release.md`.
 */

import { mkdirSync, writeFileSync } from 'node:fs';
import { version } from '../package.json';
import { textureSets } from '../src/engine/content/package.ts';
import { editions, type Market } from '../src/native/editions.ts';
import { AppPackage, archiveOf, setsFor } from './app-package.ts';
import { AssetSite } from './assets/site.ts';
import { tellProblems, writeAssets } from './assets/write.ts';
import { bundleApp, bundleSmokeTest } from './bundle-players.ts';

const stores = (Object.keys(editions) as Market[]).filter((store) => editions[store].platform !== 'web');
const [store, given] = process.argv.slice(2) as [Market, string?];
const set = textureSets.find((one) => String(one) === given);
if (!stores.includes(store) || (given && !set)) {
  console.error(`npm run app <store> [set]\n  stores: ${stores.join(', ')}\n  sets of pictures: ${textureSets.join(', ')}`);
  process.exit(1);
}

const name = set ? `${store}-${set}` : store;
const folder = `dist/app/${name}`;
console.log(`Scripts and pages for ${name}`);
await bundleApp(folder, `dist/maps/app/${name}`, store);
await bundleSmokeTest('dist/app');

const site = new AssetSite();
const app = new AppPackage(folder, site, store, setsFor(store, set));
const problems = await writeAssets(await app.jobs(), folder);

/** A desktop loads these scripts one by one, and so does an app that doesn't look into its archives. */
const update = `dist/updates/${version}`;
mkdirSync(update, { recursive: true });
for (const [script, text] of Object.entries(app.update)) writeFileSync(`${update}/${script}`, text);
writeFileSync(`${update}.zip`, archiveOf(app.update));

console.log(`The package is in ${folder}, the update in ${update}.zip`);
tellProblems([...(await site.catalogue).problems, ...problems]);
