/**
 * Writes all assets into the folder that it is given. `npm run build` runs it. With the numbers of machines after the
 * folder, only these get their pictures and sounds, and every screen gets the pictures of one size.
 */

import { cpSync } from 'node:fs';
import { type TextureSet, textureSets } from '../../src/engine/content/package.ts';
import { readCatalogue } from './catalogue.ts';
import { dropUnused } from './kept.ts';
import { AssetSite } from './site.ts';
import { tellProblems, writeAssets } from './write.ts';

const [output, ...machines] = process.argv.slice(2) as [string, ...string[]];
const isWanted = (id: string) => {
  const [, machine] = /^(?:tiles\/|themes\/|games\/game|game)(\d+)/.exec(id) ?? [];
  return machines.length === 0 || !machine || machines.includes(machine);
};
const site = new AssetSite(async () => {
  const { packages, problems } = await readCatalogue();
  return { packages: new Map([...packages].filter(([id]) => isWanted(id))), problems };
});
const drawn: readonly TextureSet[] = machines.length > 0 ? [720] : textureSets;
const problems = await writeAssets(await site.jobs(drawn), output);
for (const set of textureSets) if (!drawn.includes(set)) cpSync(`${output}/${drawn[0]}W`, `${output}/${set}W`, { recursive: true });
dropUnused();
tellProblems([...(await site.catalogue).problems, ...problems]);
