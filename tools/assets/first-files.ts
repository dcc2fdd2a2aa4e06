import { fork } from 'node:child_process';
import { once } from 'node:events';
import type { AssetFile } from './package-files.ts';

export interface Answer {
  readonly id: number;
  readonly file?: AssetFile | undefined;
  readonly error?: Error;
}

/**
 * The assets as they are now, from a process of its own: it reads all drawings and scenes while the server is busy with the
 * scripts of the first page. Changes it doesn't see.
 */
export class FirstFiles {
  readonly #process = fork('tools/assets/first-files-process.ts', {
    execArgv: ['--import', './tools/end-with-parent.mjs', '--import', 'tsx'],
    serialization: 'advanced',
  });
  readonly #asked = new Map<number, (answer: Omit<Answer, 'id'>) => void>();
  #count = 0;

  constructor() {
    this.#process.on('message', ({ id, ...answer }: Answer) => {
      this.#asked.get(id)?.(answer);
      this.#asked.delete(id);
    });
    this.#process.once('exit', () => {
      for (const tell of this.#asked.values()) tell({ error: new Error('The process that reads the assets has ended.') });
    });
  }

  async file(path: string): Promise<AssetFile | undefined> {
    const id = ++this.#count;
    const answer = new Promise<Omit<Answer, 'id'>>((tell) => this.#asked.set(id, tell));
    this.#process.send({ id, path });
    const { file, error } = await answer;
    if (error) throw error;
    return file;
  }

  /** Once it has answered all that it was asked for. */
  async end(): Promise<void> {
    while (this.#asked.size > 0 && this.#process.exitCode === null)
      await Promise.race([once(this.#process, 'message'), once(this.#process, 'exit')]);
    if (this.#process.exitCode !== null) return;
    this.#process.disconnect();
    await once(this.#process, 'exit');
  }
}
