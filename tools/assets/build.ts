/** Writes all assets into the folder that it is given, on all cores. `npm run build` runs it. */
import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname } from 'node:path';
import { textureSets } from '../../src/engine/content/package.ts';
import { dropUnused } from './kept.ts';
import { AssetSite, freeCores } from './site.ts';

const output = process.argv[2]!;
const site = new AssetSite();
const problems = [...(await site.catalogue).problems];
const jobs = await site.jobs(textureSets);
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
dropUnused();
for (const message of new Set(problems.map(({ message }) => message))) console.error(message);
if (problems.length) process.exitCode = 1;
