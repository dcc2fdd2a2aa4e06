/**
 * `npm run payback` tunes the machines that are new or whose rules have changed, each on a core of its own, and tells what
 * they give back. Commit their `odds-<N>.json`. `npm run payback 1 664` tells it of these machines, changed or not.
 */

import { faces } from '../src/machines/registry.ts';
import { readRulebook, withKeptOdds } from '../src/machines/rulebooks.ts';
import { elsewhere, freeCores } from './assets/cores.ts';

const wanted = process.argv.slice(2).map(Number);
if (wanted.length === 0) {
  for (const { machine } of faces) if (!withKeptOdds(await readRulebook(machine))) wanted.push(machine);
  console.log(wanted.length ? `Tuning ${wanted.join(', ')} …` : `The odds of all ${faces.length} machines are up to date.`);
}

const report = new URL('payback-report.ts', import.meta.url);
await Promise.all(
  wanted.map((id) =>
    elsewhere<string>(report, 'reportOf', id).then(console.log, ({ message }: Error) => {
      console.error(`machine ${id}: ${message}`);
      process.exitCode = 1;
    }),
  ),
);
await freeCores();
