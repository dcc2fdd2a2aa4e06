import { availableParallelism } from 'node:os';
import { Tinypool } from 'tinypool';

const pool = new Tinypool({
  runtime: 'child_process',
  serialization: 'advanced',
  minThreads: 0,
  maxThreads: availableParallelism(),
  concurrentTasksPerWorker: 3, // most tasks are over before the next one could be handed in
  idleTimeout: 5000,
});

/** Lets another core call a function that the file exports. */
export const elsewhere = <Result = void>(file: URL, name: string, task: unknown): Promise<Result> =>
  pool.run(task, { filename: file.href, name });
export const freeCores = () => pool.destroy();
