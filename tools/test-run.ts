import { spawn } from 'node:child_process';
import { getPriority, setPriority } from 'node:os';

export interface Result {
  readonly ok: boolean;
  readonly output: string;
}
export type Checks = Readonly<Record<string, () => Promise<Result>>>;

/** Lines that begin with it are shown at once. All others wait for the end of their check, and are shown if it has failed. */
export const waitMark = '⏳';

/** Milliseconds: a check that takes longer is stopped, and shows how far it has come. */
const patience = 40 * 60_000;

/** The higher its niceness, the more it leaves to other programs: with 10, it takes hardly more than what they don't need. */
export const program =
  (command: string, ...args: readonly string[]) =>
  (niceness = 0): Promise<Result> =>
    new Promise((done) => {
      const run = spawn(command, args, {
        timeout: patience,
        shell: process.platform === 'win32',
        env: { ...process.env, FORCE_COLOR: '1' },
      });
      if (run.pid && niceness > 0) setPriority(run.pid, Math.min(getPriority() + niceness, 19));
      let output = '';
      for (const stream of [run.stdout, run.stderr])
        stream.on('data', (data) => {
          output += data;
          for (const line of String(data).split('\n')) if (line.startsWith(waitMark)) console.log(line);
        });
      // Not 'close': what a stopped check leaves behind would hold the output open for ever.
      run.on('exit', (code) => setTimeout(() => done({ ok: code === 0, output }), 200));
    });
export const bin = (name: string, ...args: readonly string[]) => program(`node_modules/.bin/${name}`, ...args);

/** The tests of some projects, or only those in some files. */
export const tests = (projects: string | readonly string[], files: readonly string[] = []) =>
  bin('vitest', 'run', ...[projects].flat().flatMap((name) => ['--project', name]), '--silent=passed-only', ...files);
