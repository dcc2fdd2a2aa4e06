import { execFileSync } from 'node:child_process';
import { resolve } from 'node:path';
import { build, type Rolldown } from 'vite';

export const builtDir = resolve('.cache/bench/players');

let built: Promise<readonly (Rolldown.OutputChunk | Rolldown.OutputAsset)[]> | undefined;
/**
 * The files that players get, in `builtDir`, with the pictures of two machines. Besides, they have the pages that start the
 * game on this machine, and the interface by which tests look at it.
 */
export const buildClient = () =>
  (built ??= (async () => {
    const { output } = (await build({ mode: 'test', logLevel: 'error', build: { outDir: builtDir } })) as Rolldown.RolldownOutput;
    execFileSync(process.execPath, ['--import', 'tsx', 'tools/assets/build.ts', `${builtDir}/assets`, '1', '664'], { stdio: 'ignore' });
    return output;
  })());
