import type { Life } from '../runtime/life.ts';
import { Category, logger } from '../runtime/log.ts';
import { Signal } from '../runtime/signal.ts';

const log = logger('RemoteResourceDownloadQueue', Category.RESOURCES);

const afterError = 15_000; // ms

/**
 * Fetches packages in the background, one at a time. What was asked for last comes first, since the player
 * will need it sooner than what they have left behind. Nothing more is fetched while the device wants to save data.
 */
export class RemoteResourceDownloadQueue {
  readonly downloadStarting = new Signal<string>();
  readonly downloaded = new Signal<string>();
  readonly downloadFailed = new Signal<string>();
  readonly downloadCanceled = new Signal<string>();
  readonly downloadedAllRemoteResources = new Signal();
  /** For those who come after that signal. */
  wasAllRemoteResourcesDownloaded = false;
  /** By priority; the highest comes first. */
  readonly #queue = new Map<string, number>();
  #active: string | undefined;
  #highest = 0;
  #isRunning = false;

  constructor(
    private readonly life: Life,
    private readonly download: (id: string) => Promise<unknown>,
    private readonly savesData: () => boolean = () => false,
  ) {
    log.debug('RemoteResourceDownloadQueue created');
  }

  isDownloading(id: string): boolean {
    return this.#active === id;
  }
  isInQueue(id: string): boolean {
    return this.#queue.has(id);
  }

  enqueue(id: string, priority = this.#highest++): void {
    log.debug(`Bundle[Id = ${id}, Priority = ${priority}] enqueuing`);
    if (this.isDownloading(id)) return log.debug(`Requested package [${id}] is downloading right now.`);
    if (this.isInQueue(id)) return log.debug(`Requested package [${id}] is already in queue. Skipping.`);
    this.#queue.set(id, priority);
    log.debug(`Bundle[Id = ${id}] added to queue. Queue size: ${this.#queue.size}`);
    this.start();
  }

  start(): void {
    log.debug(`START CALLED - Queue count: ${this.#queue.size}, Active downloads: ${this.#active === undefined ? 0 : 1}`);
    if (this.#queue.size === 0) log.debug('Queue is empty - not calling wakeUp');
    else if (!this.#isRunning) this.life.start(() => this.#run());
  }

  /** The next one to come, whether it was waiting or not. */
  prioritizeInQueue(id: string): void {
    if (this.isDownloading(id)) return log.debug(`Bundle[Id = ${id}] already active download, no need to prioritize in queue`);
    log.debug(`Bundle[Id = ${id}] removing from queue`);
    const before = this.#queue.get(id);
    log.debug(this.#queue.delete(id) ? `Bundle[Id = ${id}, Priority = ${before}] removed from queue` : `Bundle[Id = ${id}] not in queue`);
    this.enqueue(id);
  }

  async #run(): Promise<void> {
    this.#isRunning = true;
    try {
      while (this.#queue.size > 0) {
        if (this.savesData()) return this.#cancelAll();
        const [[id]] = [...this.#queue].sort(([, a], [, b]) => b - a) as [[string, number]];
        this.#queue.delete(id);
        await this.#fetch(id);
      }
      this.wasAllRemoteResourcesDownloaded = true;
      this.downloadedAllRemoteResources.emit();
    } finally {
      this.#isRunning = false;
    }
  }

  async #fetch(id: string): Promise<void> {
    this.#active = id;
    this.downloadStarting.emit(id);
    try {
      await this.life.wait(this.download(id));
      this.#active = undefined;
      this.downloaded.emit(id);
    } catch (error) {
      this.#active = undefined;
      if (this.life.ended) throw error;
      log.warn(`The package ${id} could not be fetched`, error);
      this.downloadFailed.emit(id);
      await this.life.delay(afterError);
    }
  }

  #cancelAll(): void {
    const ids = [...this.#queue.keys()];
    this.#queue.clear();
    for (const id of ids) this.downloadCanceled.emit(id);
  }
}
