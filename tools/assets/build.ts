/**
 * Writes all assets into the folder that it is given, on all cores. `npm run build` runs it. With the numbers of machines
 * after the folder, only these get their pictures and sounds, and every screen gets the pictures of one size.
 */

import { copyFileSync, cpSync, mkdirSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname } from 'node:path';
import { type TextureSet, textureSets } from '../../src/engine/content/package.ts';
import { readCatalogue } from './catalogue.ts';
import { dropUnused } from './kept.ts';
import { AssetSite, freeCores } from './site.ts';

const [output, ...machines] = process.argv.slice(2) as [string, ...string[]];
const isWanted = (id: string) => {
  const [, machine] = /^(?:tiles\/|themes\/|games\/game|game)(\d+)/.exec(id) ?? [];
  return machines.length === 0 || !machine || machines.includes(machine);
};
const site = new AssetSite(async () => {
  const { packages, problems } = await readCatalogue();
  return { packages: new Map([...packages].filter(([id]) => isWanted(id))), problems };
});
const problems = [...(await site.catalogue).problems];
const drawn: readonly TextureSet[] = machines.length > 0 ? [720] : textureSets;
const jobs = await site.jobs(drawn);
const all = jobs.length;
let done = 0;

function showProgress(): void {
  const percent = (count: number) => Math.floor((100 * count) / all);
  const line = `Assets: ${done} of ${all} (${percent(done)} %)`;
  if (process.stdout.isTTY) process.stdout.write(`\r${line}${done === all ? '\n' : ''}`);
  else if (Math.floor(percent(done) / 10) > Math.floor(percent(done - 1) / 10)) console.log(line);
}

async function work(): Promise<void> {
  for (let job = jobs.shift(); job; job = jobs.shift()) {
    for (const [path, file] of await job().catch((error: Error) => (problems.push(error), []))) {
      mkdirSync(dirname(`${output}/${path}`), { recursive: true });
      if (typeof file === 'string') copyFileSync(file, `${output}/${path}`);
      else writeFileSync(`${output}/${path}`, file);
    }
    done++;
    showProgress();
  }
}

await Promise.all(Array.from({ length: 2 * availableParallelism() }, work));
await freeCores();
for (const set of textureSets) if (!drawn.includes(set)) cpSync(`${output}/${drawn[0]}W`, `${output}/${set}W`, { recursive: true });
dropUnused();
for (const message of new Set(problems.map(({ message }) => message))) console.error(message);
if (problems.length) process.exitCode = 1;
