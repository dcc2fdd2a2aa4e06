import { withoutQuery } from '../../runtime/base/uri.ts';
import { Category, logger } from '../../runtime/log.ts';
import { inTime } from '../../runtime/too-long.ts';
import type { Files, ImageCache } from '../platform/platform.ts';
import type { TextureSource } from '../render/texture.ts';

const log = logger('Downloads', Category.MACHINE | Category.INIT);

/** The player waits for it, will soon need it, or it may come whenever there is time. */
export const [NOW, SOON, LATER] = [0, 1, 2];

/** More at once would only make each of them later. */
const atOnce = 6;
/** Milliseconds before the second and the third try. */
const pauses = [300, 1500];
/** Milliseconds that the last try waits for the network. */
const longestOffline = 10_000;

/** A device that has just woken has no network yet: its last try would come too early. */
async function pauseAfter(failed: number): Promise<void> {
  await new Promise((done) => setTimeout(done, pauses[failed]));
  if (failed < pauses.length - 1 || globalThis.navigator?.onLine !== false) return;
  const online = new Promise((come) => addEventListener('online', come, { once: true }));
  await inTime(online, longestOffline, 'There is no network').catch(() => {}); // browsers may be wrong
}

/** The network is gone, or the server in trouble. One that says no says so again. */
export const mayPass = (status: number): boolean => status === 0 || status >= 500;

/** Asks up to three times, as long as the answer may still change. */
export async function persist<T>(ask: () => Promise<T>, mayChange: (answer: T) => boolean): Promise<T> {
  let answer = await ask();
  for (let failed = 0; failed < pauses.length && mayChange(answer); failed++) {
    await pauseAfter(failed);
    answer = await ask();
  }
  return answer;
}

/** Milliseconds after which a download from outside the game's own packages is given up. */
const timeout = 30_000;

export const isWebAddress = (address: string): boolean => /^(https?:\/)?\//.test(address);

/** The server has said that there is no such file for us. */
export class NotFound extends Error {}
/** It is there, but no such file as it should be. */
export class Unreadable extends Error {}
/** Asking again would bring the same. */
export const isLasting = (error: unknown): boolean => error instanceof NotFound || error instanceof Unreadable;

/** Where an image is kept on the device: in which database, for which package, under which name. */
export interface CachePlace {
  readonly name: string;
  readonly tag: string;
  readonly version: string;
  readonly image: string;
}

interface Turn {
  urgency: number;
  start(): void;
}

/** Fetches files, the most urgent first. Whoever asks for one that is on its way waits for the same. */
export class Downloads {
  readonly #waiting = new Set<Turn>();
  readonly #files = new Map<string, { readonly turn: Turn; readonly file: Promise<Blob> }>();
  #running = 0;
  readonly #caches = new Map<string, ImageCache | undefined>();
  /** Files that need no download, by their address. */
  readonly handedOver = new Map<string, Uint8Array>();
  /** The keys of the compressed textures that are asked for, the best first. */
  compressedTextures: readonly string[] = [];
  #isSuspended = false;

  /** While it is set, no further download begins. */
  set suspended(isSuspended: boolean) {
    this.#isSuspended = isSuspended;
    this.#next();
  }

  constructor(
    readonly files: Files,
    /** The folder of the game's own packages. */
    private readonly home = 'assets',
  ) {}

  get(address: string, urgency = NOW): Promise<Blob> {
    const bytes = this.handedOver.get(address);
    if (bytes) return Promise.resolve(new Blob([bytes as Uint8Array<ArrayBuffer>]));
    const known = this.#files.get(address);
    if (known) {
      known.turn.urgency = Math.min(known.turn.urgency, urgency);
      return known.file;
    }
    const turn: Turn = { urgency, start() {} };
    const file = new Promise<void>((start) => (turn.start = start))
      .then(() =>
        isWebAddress(address) && !address.startsWith(`${this.home}/`)
          ? inTime(this.#fetch(address), timeout, 'Timeout')
          : this.#fetch(address),
      )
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

  async bytes(address: string, urgency = NOW): Promise<Uint8Array> {
    return new Uint8Array(await (await this.get(address, urgency)).arrayBuffer());
  }

  /** With a place, it is taken from the device if it is there, and kept there if it wasn't. */
  async picture(address: string, urgency = NOW, place?: CachePlace): Promise<TextureSource> {
    const cache = place && this.#cacheOf(place.name);
    const key = `${place?.version}/${place?.tag}/${place?.image}`;
    const kept = cache && (await cache.get(key));
    const known = kept && (await this.files.picture(address, async () => kept).catch(() => undefined));
    if (known) return known;
    try {
      let file: Blob | undefined;
      const picture = await this.files.picture(address, async (address) => (file = await this.get(address, urgency)));
      if (file) cache?.put(key, file, place!);
      return picture;
    } catch (error) {
      const path = withoutQuery(address);
      throw String(error).includes(path) ? error : unreadable(path, error);
    }
  }
  #cacheOf(name: string): ImageCache | undefined {
    if (!this.#caches.has(name)) this.#caches.set(name, this.files.imageCache?.(name));
    return this.#caches.get(name);
  }

  /** The images of a package leave the device. */
  async forget({ name, tag }: Pick<CachePlace, 'name' | 'tag'>): Promise<void> {
    await this.#cacheOf(name)?.drop(tag);
  }
  /** Nothing that was downloaded stays on the device. */
  async clear(): Promise<void> {
    await Promise.all([...this.#caches.values()].map((cache) => cache?.clear()));
  }

  #next(): void {
    while (!this.#isSuspended && this.#running < atOnce && this.#waiting.size > 0) {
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
      .catch((error: unknown) => (error instanceof Error ? error.message : String(error)));
    if (result instanceof Blob) return result;
    const path = withoutQuery(address);
    if (typeof result === 'number' && !mayPass(result)) throw new NotFound(`${path} could not be loaded: ${result}`);
    if (failed === pauses.length) {
      log.error(`Loading failed for '${path}' after ${failed} retries. Error: ${result}`);
      throw new Error(`${path} could not be loaded: ${result}`);
    }
    log.warn(`Loading failed for '${path}', retrying (${failed + 1}/${pauses.length}). Error: ${result}`);
    await pauseAfter(failed);
    return this.#fetch(address, failed + 1);
  }
}

const unreadable = (file: string, cause: unknown) =>
  new Unreadable(`${file} can't be read: ${cause instanceof Error ? cause.message : cause}`, { cause });

/** Says in which file something is wrong. */
export function reading<T>(file: string, read: () => T): T {
  try {
    return read();
  } catch (error) {
    throw unreadable(file, error);
  }
}
