import type { Page, Worker } from 'playwright-core';
import { inTime } from '../src/runtime/too-long.ts';
import { type Gesture, handTap, type SwipeDirection } from '../src/shell/automation/gestures.ts';
import type { NodeDescription } from '../src/shell/automation/items.ts';
import { mannersAsked } from '../src/stand-in/stranger.ts';

/** Milliseconds: less than a test may take, so that it can still say what it has waited for. */
export const patience = 180_000;

/**
 * Complaints of the browser itself, of requests to features that are off or start later (those are repeated), of an answer
 * that comes twice, of messages to somebody who is just leaving, and of a server that a busy computer keeps waiting: it is
 * asked again.
 */
const usual =
  /GL Driver Message|Nobody answers|subscriber has not been activated yet|not present in delivery queue|connection is not connected|retrying \(.*gone silent|did not answer CONNECT|closed before the connection is established/;
/** What the game says of entries that only a newer one would know. */
const ofStrangers = /WARN .*ADDED_LATER|Left out: |It counts as "|A gift cannot be read/;
export const harmless = mannersAsked().length > 0 ? new RegExp(`${usual.source}|${ofStrangers.source}`) : usual;

/** The way into a machine, by the name on its tile. */
export const tile = (name: string) => `//sceneIconRoot[.//nameTxt[@text = "${name}"]]/GameButton`;

/**
 * Plays the game in a browser, for tests and tools: `const player = await play(page, address)`.
 * Nodes are found by queries such as `//spinBtn` (`src/shell/automation/query.ts`). Everything waits until it can be done.
 */
export class Player {
  /** Errors and warnings of the page. */
  readonly complaints: string[] = [];
  /** Those that tell of a fault. */
  get faults(): string[] {
    return this.complaints.filter((line) => !harmless.test(line));
  }

  constructor(readonly page: Page) {
    page.on('pageerror', ({ message }) => this.complaints.push(message));
    page.on('console', (line) => {
      if (line.type() === 'error' || line.type() === 'warning') this.complaints.push(`${line.text()} (${line.location().url})`);
    });
  }

  /** The nodes that the query finds now, on the screen or not. */
  all(query: string): Promise<NodeDescription[]> {
    return this.#inGame((query) => tessaron!.api.all(query), query);
  }
  /** Their ids alone. What lies in them is not looked at: for a whole screen, that takes the game many seconds. */
  ids(query: string): Promise<string[]> {
    return this.#inGame((query) => tessaron!.api.nodes(query).map(({ id }) => id), query);
  }
  async sees(query: string): Promise<boolean> {
    return (await this.all(query)).some(({ visible }) => visible);
  }
  /** Waits until a node is on the screen. */
  see(query: string): Promise<NodeDescription> {
    return this.until(`to see ${query}`, async () => (await this.all(query)).find(({ visible }) => visible));
  }
  /** Waits until none is there any more. */
  async gone(query: string): Promise<void> {
    await this.until(`until ${query} is gone`, async () => !(await this.sees(query)));
  }
  async read(query: string): Promise<string> {
    return (await this.see(query)).text ?? '';
  }

  /** Touches what a finger reaches right now, and says whether there was exactly one such node. */
  touch(query: string, gesture = handTap): Promise<boolean> {
    return this.#inGame(([query, gesture]) => tessaron!.api.all(query).length === 1 && tessaron!.api.interact(query, gesture), [
      `(${query})[@touchable]`,
      gesture,
    ] as const);
  }
  tap(query: string): Promise<void> {
    return this.#touch(query, handTap);
  }
  swipe(query: string, direction: SwipeDirection): Promise<void> {
    return this.#touch(query, ['GTSwipe', direction]);
  }
  drag(query: string, x: number, y: number, ms = 200): Promise<void> {
    return this.#touch(query, ['GTDrag', x, y, ms]);
  }

  /** The player's number on the server. */
  me(): Promise<number> {
    const read = (key: string) => JSON.parse(localStorage.getItem(key) ?? '0');
    return this.until('for the login', async () => Number(await this.#inGame(read, 'dod_nullSettings:lastLoginUserId')));
  }
  /** Lets everything that moves run so much faster. */
  hurry(times: number): Promise<void> {
    return this.#inGame((times) => void (tessaron!.game.framePulse.timeScale = times), times);
  }

  async #touch(query: string, gesture: Gesture): Promise<void> {
    await this.until(`to touch ${query}`, async () => {
      if (await this.touch(query, gesture)) return true;
      throw new Error(await this.#inGame((query) => tessaron!.api.obstacles(query), query));
    });
  }

  /** Looks again and again. When it gives up, it tells what the player sees instead. */
  async until<T>(what: string, look: () => Promise<T | undefined | false>): Promise<T> {
    const end = Date.now() + patience;
    let why = '';
    for (let isLast = false; !isLast;) {
      isLast = Date.now() > end; // on a busy computer, the look before may have taken long
      try {
        const seen = await look();
        if (seen) return seen;
        why = '';
      } catch (error) {
        why = (error as Error).message; // the page may just be loading
      }
      await this.page.waitForTimeout(50);
    }
    const texts = await this.all('//*[@text][@visible]').catch(() => []);
    const seen = ['On the screen:', ...texts.map(({ text }) => text), 'On the console:', ...this.complaints];
    throw new Error(`Waited ${patience / 1000} s ${what}. ${why}\n${seen.join('\n  ')}`);
  }

  /** What a feature answers to calls of tools: see `Automation.handlers`. */
  call(path: string): Promise<string> {
    return this.#inGame((path) => tessaron!.api.call(path), path);
  }

  /** Where the game runs: on phones in a worker. */
  async game(): Promise<Page | Worker> {
    for (const place of [this.page, ...this.page.workers()] as Worker[])
      if (await place.evaluate(() => 'tessaron' in globalThis)) return place;
    throw new Error('The game has not started.');
  }
  #inGame<A, R>(work: (args: A) => R, args: A): Promise<R> {
    const answer = this.game().then((game) => (game as Worker).evaluate(work as never, args) as Promise<R>);
    // A page that hangs never answers, and the test would stand still until the runner ends it.
    const ms = patience / 2;
    return inTime(answer, ms, `The game has not answered for ${ms / 1000} s.`);
  }
}

/** For a page before the game opens: each line that it prints goes through three processes, and nobody reads these. */
export const hush = (page: Page): Promise<unknown> =>
  page.addInitScript(() => void Object.assign(console, { log() {}, info() {}, debug() {} }));

export async function play(page: Page, address: string): Promise<Player> {
  const player = new Player(page);
  await hush(page);
  await page.goto(address, { waitUntil: 'commit' });
  return player;
}

/** At a machine, until it can be spun: `tapOn` what covers it. Nobody waits for one whose pictures or sounds can't be made. */
export async function sitDown(player: Player, tapOn: () => Promise<unknown>): Promise<void> {
  const failure = () => player.complaints.find((line) => / could not be loaded: \d+$/.test(line));
  await player.until('to sit down', async () => {
    if (failure() || (await player.sees('//spinBtn[@touchable]'))) return true;
    await tapOn();
    return false;
  });
  if (failure()) throw new Error(failure());
}
