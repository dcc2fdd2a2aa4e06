import type { BrowserContext, Page } from 'playwright-core';
import { skipDrawing } from './graphics-card.ts';
import { harmless, play, type Player } from './player.ts';
import { reportNoRequests } from './shared-connection.ts';

export interface OpenStory {
  readonly page: Page;
  /** What has gone wrong so far: errors, warnings, missing texts and pictures. */
  faults(): Promise<string[]>;
  /** Closes what the story has opened, and lets its player leave. Gives what has gone wrong on the way and what is left on the screen. */
  close(): Promise<string[]>;
}

/**
 * Opens stories of the workbench in one page, one after the other, each for a new player: loading the game takes longer
 * than playing a story. Only after a fault the next story gets a new page.
 */
export class StoryPage {
  #player: Player | undefined;
  #isReady = false;

  constructor(
    private readonly window: BrowserContext,
    private readonly address: string,
    /** What else the address asks for, such as `&language=de`. */
    private readonly query = '',
    /** What each page gets before the game opens. */
    private readonly prepare: (page: Page) => Promise<void> = skipDrawing,
  ) {}

  async open(path: string): Promise<OpenStory> {
    const { page, complaints } = await this.#tell(path);
    const failure = await page.evaluate(() =>
      told!.then(
        () => [],
        (error: Error) => [error.message],
      ),
    );
    const warns = await page.evaluate(() => expectedWarnings);
    const complaintsNow = () => complaints.filter((line) => !warns?.test(line) && !harmless.test(line));
    return {
      page,
      async faults() {
        const missing = failure.length > 0 ? [] : await page.evaluate(async () => (await told!).missing());
        return [...new Set([...failure, ...complaintsNow(), ...missing.filter((line) => !warns?.test(line))])];
      },
      close: async () => {
        if (failure.length > 0) return failure;
        const left = await page.evaluate(async () => (await told!).close());
        const faults = [...new Set([...complaintsNow(), ...left.map((node) => `${node} is still there after the story has been closed.`)])];
        this.#isReady = faults.length === 0;
        return faults;
      },
    };
  }

  async #tell(path: string): Promise<Player> {
    if (this.#player && this.#isReady) {
      this.#player.complaints.length = 0;
      await this.#player.page.evaluate((path) => void tellStory(path), path);
    } else {
      await this.#player?.page.close();
      const page = await this.window.newPage();
      await reportNoRequests(page);
      await this.prepare(page);
      this.#player = await play(page, `${this.address}?screen=feature&story=${path}${this.query}`);
      await page.waitForFunction(() => globalThis.told !== undefined, undefined, { timeout: 90_000 });
    }
    this.#isReady = false;
    return this.#player;
  }
}
