import { relative } from 'node:path';
import { setFlagsFromString } from 'node:v8';
import { type PoolOptions, type PoolTask, ThreadsPoolWorker } from 'vitest/node';

// V8 would optimise what is warm after 66,000 steps. Most tests end before that pays: with a million, they cost a fifth less.
setFlagsFromString('--interrupt-budget=1000000');
// Each thread would clear up its memory with the help of others, which are busy themselves: alone, all together need a twentieth less.
setFlagsFromString('--no-parallel-scavenge');

type Request = Parameters<ThreadsPoolWorker['send']>[0];
type Listener = (about: unknown) => void;

/** What a thread tells the runner about itself. It also sends what the runner asks for. */
interface Report {
  readonly __vitest_worker_response__: true;
  readonly type: 'started' | 'stopped' | 'testfileFinished';
  readonly error?: unknown;
}
const started: Report = { type: 'started', __vitest_worker_response__: true };

/**
 * Who may follow whom in a thread, by folder: what each file leaves behind. Tools start programs, and tests of the whole game leave it
 * running, so they go alone (0). Of the others, those that count timers must not meet a machine or a feature that still plays.
 *
 * They begin in this order. Machines are the last, since they never wait: once the tests in a browser are over, they still fill the processor.
 */
const companies = [/^(assets|tools|src\/tests)\//, /^src\/(engine|native|runtime|sdk)\//, /^local\//, /^(?!src\/machines\/)/, /^/];
export function companyOf(file: string): number {
  const place = relative(process.cwd(), file).replaceAll('\\', '/');
  return companies.findIndex((files) => files.test(place));
}
const pathsOf = (files: PoolTask['context']['files']) => files.map(({ filepath }) => filepath);

/**
 * The runner gives a thread one minute to start, which a busy computer may exceed, and later the end of that thread would end all
 * tests. Here it takes the time that it needs, and a thread that breaks down fails its own file only.
 *
 *   runner ──start──▶ thread          The runner is told at once that it has started.
 *          ──run────▶ (waits) ──▶     It gets its file when that is true.
 */
class TestThread extends ThreadsPoolWorker {
  readonly #listeners = new Map<string, Listener>();
  #isStarting = false;
  #next: Request | undefined;
  #files: readonly string[] = [];

  constructor(
    options: PoolOptions,
    override readonly name: string,
    private readonly keepsModules: boolean,
  ) {
    super(options);
  }

  canReuse({ context }: PoolTask): boolean {
    const companies = new Set([...this.#files, ...pathsOf(context.files)].map(companyOf));
    return this.keepsModules || (companies.size === 1 && !companies.has(0));
  }

  override on(event: string, listener: Listener): void {
    this.#listeners.set(event, listener);
    super.on(event, event === 'message' ? this.#hear : event === 'error' ? this.#complain : this.#end);
  }
  override off(event: string): void {
    this.#listeners.delete(event);
  }

  override send(message: Request): void {
    const what = message.__vitest_worker_request__ && message.type; // other messages answer what the thread has asked for
    if ('context' in message && 'files' in message.context) this.#files = pathsOf(message.context.files);
    if (what && this.#isStarting) return void (this.#next = message);
    if (message.type === 'start') message.context.config = { ...message.context.config, isolate: !this.keepsModules };
    super.send(message);
    if (what !== 'start') return;
    this.#isStarting = true;
    queueMicrotask(() => this.#listeners.get('message')?.(started));
  }

  readonly #hear = (message: unknown) => {
    const { type, error } = message as Partial<Report>;
    if (type !== 'started') return this.#listeners.get('message')?.(message);
    if (error) return (this.#complain(error), void this.stop());
    this.#isStarting = false;
    if (this.#next) super.send(this.#next);
  };

  /** The thread ends after an error. The runner, which would take both for failures, is told only of that. */
  readonly #complain = (error: unknown) => console.error(`A thread fails at ${this.#files.join(', ')}:`, error);
  readonly #end = (code: unknown) => {
    const tell = this.#listeners.get('exit'); // nobody listens when it was the runner that has ended it
    if (tell) console.error(`A thread ends early, with code ${String(code)}, at ${this.#files.join(', ')}.`);
    tell?.(code);
  };
}

const threads = (name: string, keepsModules: boolean) => ({
  name,
  createPoolWorker: (options: PoolOptions) => new TestThread(options, name, keepsModules),
});

/**
 * A thread goes from file to file, and evaluates the modules anew for each: what a file leaves in them is gone, but they are read
 * and compiled only once. For this, the project must not isolate its files by itself.
 */
export const testThreads = threads('test threads', false);
/** Here the next file also finds the modules as the last one has left them. */
export const sharingThreads = threads('sharing threads', true);
