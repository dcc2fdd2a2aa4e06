import { type ChildProcess, fork } from 'node:child_process';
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
  readonly #process: ChildProcess;
  readonly #ended: Promise<unknown>;
  readonly #asked = new Map<number, (answer: Omit<Answer, 'id'>) => void>();
  #count = 0;

  constructor(program = 'tools/assets/first-files-process.ts') {
    this.#process = fork(program, { execArgv: ['--import', './tools/end-with-parent.mjs', '--import', 'tsx'], serialization: 'advanced' });
    this.#ended = once(this.#process, 'exit');
    this.#process.on('message', ({ id, ...answer }: Answer) => {
      this.#asked.get(id)?.(answer);
      this.#asked.delete(id);
    });
    this.#process.once('exit', () => {
      for (const tell of this.#asked.values()) tell({ error: new Error('The process that reads the assets has ended.') });
      this.#asked.clear();
    });
  }

  /** Not when somebody has killed it. */
  get isThere(): boolean {
    const { connected, exitCode, signalCode } = this.#process;
    return connected && exitCode === null && signalCode === null;
  }

  async file(path: string): Promise<AssetFile | undefined> {
    const id = ++this.#count;
    const answer = new Promise<Omit<Answer, 'id'>>((tell) => this.#asked.set(id, tell));
    this.#process.send({ id, path }, () => {}); // should that fail, the process ends, and tells it
    const { file, error } = await answer;
    if (error) throw error;
    return file;
  }

  /** Once it has answered all that it was asked for. */
  async end(): Promise<void> {
    while (this.#asked.size > 0) await Promise.race([once(this.#process, 'message'), this.#ended]);
    if (this.#process.connected) this.#process.disconnect();
    await this.#ended;
  }
}
