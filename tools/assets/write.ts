import { copyFileSync, mkdirSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname } from 'node:path';
import { freeCores } from './cores.ts';
import type { Job } from './site.ts';

/** Does all jobs, on all cores, and puts what they make into a folder. Gives what has gone wrong. */
export async function writeAssets(jobs: readonly Job[], folder: string): Promise<Error[]> {
  const problems: Error[] = [];
  const waiting = [...jobs];
  let done = 0;

  function showProgress(): void {
    const percent = (count: number) => Math.floor((100 * count) / jobs.length);
    const line = `Assets: ${done} of ${jobs.length} (${percent(done)} %)`;
    if (process.stdout.isTTY) process.stdout.write(`\r${line}${done === jobs.length ? '\n' : ''}`);
    else if (Math.floor(percent(done) / 10) > Math.floor(percent(done - 1) / 10)) console.log(line);
  }

  async function work(): Promise<void> {
    for (let job = waiting.shift(); job; job = waiting.shift()) {
      for (const [path, file] of await job().catch((error: Error) => (problems.push(error), []))) {
        mkdirSync(dirname(`${folder}/${path}`), { recursive: true });
        if (typeof file === 'string') copyFileSync(file, `${folder}/${path}`);
        else writeFileSync(`${folder}/${path}`, file);
      }
      done++;
      showProgress();
    }
  }

  await Promise.all(Array.from({ length: 2 * availableParallelism() }, work));
  await freeCores();
  return problems;
}

/** Each once, since many packages may have the same. The command then fails. */
export function tellProblems(problems: readonly Error[]): void {
  for (const message of new Set(problems.map(({ message }) => message))) console.error(message);
  if (problems.length) process.exitCode = 1;
}
