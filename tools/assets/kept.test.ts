/*
 * Runs `kept` and `dropUnused` in separate processes that share one temporary cache, since the
 * calls within one process would share their work through a map in memory.
 */
import { execFile } from 'node:child_process';
import { mkdtempSync, readdirSync, rmSync, utimesSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, expect, test } from 'vitest';

const home = mkdtempSync(join(tmpdir(), 'cache-'));
afterAll(() => rmSync(home, { recursive: true }));

/** What a process prints whose cache lies in `home`. */
const run = async (script: string) => {
  // The import is resolved from the working directory, so the tests have to start in the root of
  // the repository.
  const args = ['--import', 'tsx', '--input-type=module', '-e', `import { dropUnused, kept } from './tools/assets/kept.ts'; ${script}`];
  return (await promisify(execFile)(process.execPath, args, { env: { ...process.env, XDG_CACHE_HOME: home } })).stdout.trim();
};

test('work trees that make the same thing at once all get it whole, and it stays until nobody uses it', async () => {
  // The pauses keep the folder unfinished for about 300 ms, so that the processes overlap.
  const make = `
    import { readdirSync, writeFileSync } from 'node:fs';
    import { setTimeout } from 'node:timers/promises';
    const folder = await kept('bell', async (into) => {
      for (const name of ['a', 'b', 'c']) await setTimeout(100), writeFileSync(into + '/' + name, '');
    });
    console.log(folder, readdirSync(folder).join());`;
  const folder = join(home, 'glimmerbay', 'assets', 'bell');
  expect(new Set(await Promise.all([run(make), run(make), run(make), run(make)]))).toEqual(new Set([`${folder} a,b,c`]));

  await run('dropUnused()');
  expect(readdirSync(join(folder, '..'))).toEqual(['bell']);
  // Sets the last use to 1970, far beyond the seven days after which a folder is dropped.
  utimesSync(folder, 0, 0);
  await Promise.all([run('dropUnused()'), run('dropUnused()')]);
  expect(readdirSync(join(folder, '..'))).toEqual([]);
});
