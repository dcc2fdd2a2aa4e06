import type { Files } from '../platform/platform.ts';
import type { TextureSource } from '../render/texture.ts';

/** The player waits for it, will soon need it, or it may come whenever there is time. */
export const [NOW, SOON, LATER] = [0, 1, 2];

/** More at once would only make each of them later. */
const atOnce = 6;
/** Milliseconds before the second and the third try. */
const pauses = [300, 1500];

interface Turn {
  urgency: number;
  start(): void;
}

/** Fetches files, the most urgent first. Whoever asks for one that is on its way waits for the same. */
export class Downloads {
  readonly #waiting = new Set<Turn>();
  readonly #files = new Map<string, { readonly turn: Turn; readonly file: Promise<Blob> }>();
  #running = 0;

  constructor(readonly files: Files) {}

  get(address: string, urgency = NOW): Promise<Blob> {
    const known = this.#files.get(address);
    if (known) {
      known.turn.urgency = Math.min(known.turn.urgency, urgency);
      return known.file;
    }
    const turn: Turn = { urgency, start() {} };
    const file = new Promise<void>((start) => (turn.start = start))
      .then(() => this.#fetch(address))
      .finally(() => {
        this.#running--;
        this.#files.delete(address);
        this.#next();
      });
    this.#files.set(address, { turn, file });
    this.#waiting.add(turn);
    this.#next();
    return file;
  }

  picture(address: string, urgency = NOW): Promise<TextureSource> {
    return this.files
      .picture(address, (file) => this.get(file, urgency))
      .catch((error: unknown) => {
        throw String(error).includes(address) ? error : unreadable(address, error);
      });
  }

  #next(): void {
    while (this.#running < atOnce && this.#waiting.size > 0) {
      const next = [...this.#waiting].reduce((first, turn) => (turn.urgency < first.urgency ? turn : first));
      this.#waiting.delete(next);
      this.#running++;
      next.start();
    }
  }

  async #fetch(address: string, failed = 0): Promise<Blob> {
    const result = await this.files
      .request(address)
      .then((answer): Promise<Blob | number> | number => (answer.ok ? answer.blob() : answer.status))
      .catch(String);
    if (result instanceof Blob) return result;
    // A server that says no says so again.
    const pause = typeof result === 'number' && result < 500 ? undefined : pauses[failed];
    if (pause === undefined) throw new Error(`${address} could not be loaded: ${result}`);
    await new Promise((done) => setTimeout(done, pause));
    return this.#fetch(address, failed + 1);
  }
}

const unreadable = (file: string, cause: unknown) =>
  new Error(`${file} can't be read: ${cause instanceof Error ? cause.message : cause}`, { cause });

/** Says in which file something is wrong. */
export function reading<T>(file: string, read: () => T): T {
  try {
    return read();
  } catch (error) {
    throw unreadable(file, error);
  }
}
