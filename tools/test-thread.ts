import { type PoolOptions, ThreadsPoolWorker } from 'vitest/node';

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
 * The runner gives a thread one minute to start, which a busy computer may exceed, and later the end of that thread would end all
 * tests. Here it takes the time that it needs, and a thread that breaks down fails its own file only.
 *
 *   runner ──start──▶ thread          The runner is told at once that it has started.
 *          ──run────▶ (waits) ──▶     It gets its file when that is true.
 */
class TestThread extends ThreadsPoolWorker {
  override readonly name = testThreads.name;
  readonly #listeners = new Map<string, Listener>();
  #isStarting = false;
  #next: Request | undefined;
  #files: readonly string[] = [];

  override on(event: string, listener: Listener): void {
    this.#listeners.set(event, listener);
    super.on(event, event === 'message' ? this.#hear : event === 'error' ? this.#complain : this.#end);
  }
  override off(event: string): void {
    this.#listeners.delete(event);
  }

  override send(message: Request): void {
    const what = message.__vitest_worker_request__ && message.type; // other messages answer what the thread has asked for
    if ('context' in message && 'files' in message.context) this.#files = message.context.files.map(({ filepath }) => filepath);
    if (what && this.#isStarting) return void (this.#next = message);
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

export const testThreads = { name: 'test threads', createPoolWorker: (options: PoolOptions) => new TestThread(options) };
