import { availableParallelism } from 'node:os';
import { Tinypool } from 'tinypool';

let pool: Tinypool | undefined;

// Processes with one task each: a picture that crashes the renderer takes nothing else with it.
const start = () =>
  new Tinypool({
    runtime: 'child_process',
    serialization: 'advanced',
    execArgv: ['--import', 'tsx'],
    minThreads: 1, // stays, so that a changed picture doesn't wait for a process to start
    maxThreads: availableParallelism(),
    idleTimeout: 60_000, // starting one takes as long as drawing some pictures
  });

/** Lets another core call a function that the file exports. */
export const elsewhere = <Result = void>(file: URL, name: string, task: unknown): Promise<Result> =>
  (pool ??= start()).run(task, { filename: file.href, name });

export async function freeCores(): Promise<void> {
  const ending = pool;
  pool = undefined;
  const staysAwake = setInterval(() => {}, 1000); // or this process ends before those that take their time, and counts as failed
  await ending?.destroy();
  clearInterval(staysAwake);
}
