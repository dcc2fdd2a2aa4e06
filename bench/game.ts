import type { Browser, Page, ViewportSize, Worker } from 'playwright-core';
import { steer } from '../local/server/control.ts';
import { gatherStandIns } from '../local/server/gather.ts';
import { startServer } from '../local/server/web.ts';
import { operated } from '../src/stand-in/operators.ts';
import { launch } from '../tools/browser.ts';
import { neverDraw } from '../tools/graphics-card.ts';
import { hush, Player, play } from '../tools/player.ts';
import { measuredOnce, type Run } from './row.ts';

/** ms that a page may take for one thing: others may work on this computer, too. */
export const patience = 280_000;

export interface OpenGame {
  readonly browser: Browser;
  readonly url: string;
  readonly server: ReturnType<typeof steer>;
  /**
   * A page on a new device, on which `known` may have been before, without its cache. A quick run prepares it to draw nothing, and
   * stays on the device.
   */
  newPage(viewport: ViewportSize, known?: Page, prepareQuick?: (page: Page) => Promise<void>): Promise<Page>;
}

/** A game server for one benchmark, and a browser. */
export async function inGame<R>(run: Run, files: 'players' | 'development', work: (game: OpenGame) => Promise<R>): Promise<R> {
  const [client, server, browser] = await Promise.all([run.client(files), startServer({ control: true }), run.browser ?? launch()]);
  const door = await client.open(server);
  try {
    return await work({
      browser,
      url: door.url,
      server: steer(server.address),
      async newPage(viewport, known, prepareQuick = neverDraw) {
        const own = { viewport, baseURL: door.url, ...(known && { storageState: await known.context().storageState() }) };
        const device = run.isQuick && known ? known.context() : await browser.newContext(own);
        const page = await device.newPage();
        page.setDefaultTimeout(patience);
        await page.addInitScript('globalThis.__name = (named) => named'); // the compiler of these files calls it
        await hush(page);
        if (run.isQuick) await prepareQuick(page);
        return page;
      },
    });
  } finally {
    for (const device of browser.contexts()) await device.close();
    if (!run.browser) await browser.close();
    await Promise.all([door.close(), server.close()]);
  }
}

/** Every flag that features and operators have switched on, switched off. */
export async function allFlagsOff(): Promise<Record<string, boolean>> {
  await gatherStandIns();
  return Object.fromEntries([...operated.on].map((flag) => [flag, false]));
}

/** The number of this page's guest, who leaves before the lobby is there. */
export async function logIn(page: Page): Promise<number> {
  await page.goto('/', { waitUntil: 'commit' });
  const me = await new Player(page).me();
  await page.goto('about:blank'); // drawn by the processor, a second lobby would slow whatever is measured
  return me;
}

/** What no feature switches on by itself, but for clients that must be renewed, cheats and a bot that plays. */
const rareFlags = { HighRollerJackpot: true, WyxSocialJackpot: true };

/** Gives this page's guest everything that there is: from their next login on, every feature is open and every event runs. */
export async function openEverything({ server }: OpenGame, page: Page): Promise<void> {
  await server.flags(rareFlags);
  await server.makeRich(await logIn(page));
}

/** ms between the login's first request and the frame in which the player sees the lobby and can touch it, or what greets them there. */
export async function toTheLobby(page: Page): Promise<number> {
  await page.goto('/', { waitUntil: 'commit' });
  const time = await page.waitForFunction(() => {
    const { api } = globalThis.tessaron ?? {};
    const isThere = api && api.nodes('//GameButton').length > 0 && api.nodes('//*[@touchable]').some(({ press }) => press);
    if (!isThere) return undefined;
    return performance.now() - performance.getEntriesByType('resource').find(({ name }) => name.endsWith('/login'))!.startTime;
  });
  return (await time.jsonValue())!;
}

/** Where the game runs, on a phone in a worker, as soon as it is there and this script says yes. */
export function readyGame(page: Page, isReady: string): Promise<Worker> {
  const player = new Player(page);
  return player.until('for the game', async () => {
    const game = (await player.game()) as Worker;
    return (await game.evaluate<boolean>(isReady)) && game;
  });
}

/** Waits until nothing greets the player any more, so that they can touch the button. */
export async function leftAlone(player: Player, button: string): Promise<void> {
  const next = `(${button})[@touchable]`;
  await player.see(button); // Escape before that would lead elsewhere
  await player.until('to be left alone', async () => {
    if (await player.sees(next)) await player.page.waitForTimeout(3000); // some greetings take their time
    if (await player.sees(next)) return true;
    if (!(await player.touch('//keepSpinningBtn'))) await player.page.keyboard.press('Escape'); // which decides nothing
    await player.page.waitForTimeout(1000); // once nothing is open any more, it leads from a machine to the lobby
    return false;
  });
}

/** Opens something and closes it again: ms between the tap and the frame in which `count` of its buttons can be touched. */
export async function opening(player: Player, button: string, part: string, count: number): Promise<number> {
  const time = await player.until(`to open ${part}`, async () => {
    await leftAlone(player, button);
    return timeToOpen(player, button, part, count);
  });
  await player.tap('//closeBtn');
  await player.gone(part);
  return time;
}

const timeToOpen = ({ page }: Player, button: string, part: string, count: number): Promise<number> =>
  page.evaluate(
    async ([ready, part, count]) => {
      const began = performance.now();
      tessaron!.api.interact(ready, ['GTClick']); // fails if something greets the player just now
      while (tessaron!.api.all(part).length < count) {
        if (performance.now() - began > 150_000) throw new Error(`Only ${tessaron!.api.all(part).length} of ${count} ${part} came`);
        await new Promise(requestAnimationFrame);
      }
      return performance.now() - began;
    },
    [`(${button})[@touchable]`, `(${part})[@touchable]`, count] as const,
  );

/** Lets the machine spin by itself, as often as it can, whatever greets the player before. */
export async function autoSpin(player: Player): Promise<void> {
  await leftAlone(player, '//spinBtn');
  await player.until('until the machine spins by itself', async () => {
    if (await player.sees('//spinLook[@state = "auto"]')) return true;
    if (await player.touch('//auto_3')) return false;
    const isHeld = await player.touch('//spinBtn[.//spinLook[@state = "spin"]]', ['GTLongClick', 2000]);
    if (isHeld) await player.page.waitForTimeout(2500); // a second touch would end the first as a tap
    else await player.page.keyboard.press('Escape');
    return false;
  });
}

/** A list glides to its end and back, a screen in a second. */
export const glide = (page: Page, list: string): Promise<void> =>
  page.evaluate((id) => {
    const { game } = tessaron!;
    const list = game.screen.find(id) as unknown as { scroll: number; readonly end: number };
    let way = 18;
    game.framePulse.add(() => {
      if (list.scroll <= 0) way = 18;
      if (list.scroll >= list.end) way = -18;
      list.scroll += way;
    });
  }, list);

/** For `scriptInFrame`. */
export const frames = (run: Run) => (run.isQuick ? { warm: 5, timed: 5 } : { warm: 900, timed: 1800 });

/**
 * Mean ms of script in a frame: all that the game does up to its last draw call, as the processor's time, so that a busy
 * machine hardly matters. Meanwhile the page's frames come as fast as the game can make them, each of a 60th of a second.
 */
export async function scriptInFrame(page: Page, { warm, timed }: { readonly warm: number; readonly timed: number }): Promise<number> {
  const debug = await page.context().newCDPSession(page);
  await debug.send('Performance.enable', { timeDomain: 'threadTicks' });
  const scripts = async () => {
    const { metrics } = await debug.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'ScriptDuration')!.value;
  };
  await runFrames(page, warm);
  const before = await scripts();
  await runFrames(page, timed);
  const spent = (await scripts()) - before;
  await page.evaluate(returnFrames);
  await debug.detach();
  return spent / timed;
}

/** With ways, jackpots and a meter. */
export const richMachine = 664;
/** ms of script in a frame of a machine that spins by itself and wins every third time. */
export const spinning = measuredOnce((run: Run) =>
  inGame(run, 'players', async ({ server, newPage }) => {
    const page = await newPage({ width: 320, height: 180 });
    const player = await play(page, `/?gameid=${richMachine}`);
    await player.see('//spinBtn[@touchable]');
    await server.force(await player.me(), ...Array.from({ length: 30 }, (_, spin) => (spin % 3 ? 'nothing' : 'win')));
    await autoSpin(player);
    return scriptInFrame(page, frames(run));
  }),
);

/** In the page, while its frames don't come from the browser. */
interface Frames {
  askBrowser?: typeof requestAnimationFrame | undefined;
  nextFrame?: FrameRequestCallback;
  frameTime?: number;
}

function returnFrames(): void {
  const scope = globalThis as Frames;
  window.requestAnimationFrame = scope.askBrowser!;
  scope.askBrowser = undefined;
  requestAnimationFrame(scope.nextFrame!);
}

const runFrames = (page: Page, count: number) =>
  page.evaluate(async (count) => {
    const scope = globalThis as Frames;
    if (!scope.askBrowser) {
      scope.askBrowser = window.requestAnimationFrame;
      scope.frameTime = performance.now();
      const take = (frame: FrameRequestCallback) => ((scope.nextFrame = frame), 0);
      await new Promise<void>((done) => {
        window.requestAnimationFrame = (frame) => (done(), take(frame));
      });
      window.requestAnimationFrame = take;
    }
    const gl = document.querySelector('canvas')!.getContext('webgl2')!;
    const pixel = new Uint8Array(4);
    for (let i = 0; i < count; i++) {
      // The frame runs in the timer's own call: only that counts as script.
      await new Promise<void>((done) => {
        setTimeout(() => {
          scope.nextFrame!((scope.frameTime! += 1000 / 60));
          done();
        });
      });
      gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel); // no frame pays for the one before it
    }
  }, count);

interface Traced {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  readonly ts: number;
  readonly dur?: number;
  /** What the processor has worked of `dur`, in microseconds. */
  readonly tdur?: number;
}
const scripts = new Set(['FireAnimationFrame', 'FunctionCall', 'RunMicrotasks', 'EvaluateScript', 'TimerFire']);

/**
 * ms of script beside the frames, for each of so many spins: what the client does with answers and messages. The player has
 * spun a while before, since tiles and notices bring their pictures once, not with each spin.
 */
export async function answersOf(page: Page, { browser, server }: OpenGame, spins: number): Promise<number> {
  const player = new Player(page);
  const me = await player.me();
  const spinsSoFar = async () => (await server.journal(me)).filter(({ what }) => what.endsWith('/spin')).length;
  const atLeast = (count: number) =>
    player.until('for the next spins', async () => (await spinsSoFar()) >= count || void (await page.waitForTimeout(500))); // the journal is long
  // In the first spins, features fetch and read the scenes that they show from then on.
  const first = (await spinsSoFar()) + Math.ceil(0.7 * spins);
  await atLeast(first);
  await browser.startTracing(page, { categories: ['devtools.timeline', 'v8.execute'] });
  await atLeast(first + spins);
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { readonly traceEvents: Traced[] };

  let spent = 0;
  const busyUntil = new Map<string, number>();
  for (const { name, pid, tid, ts, dur = 0, tdur = 0 } of traceEvents.sort((a, b) => a.ts - b.ts)) {
    const thread = `${pid} ${tid}`;
    if (!scripts.has(name) || ts < (busyUntil.get(thread) ?? 0)) continue; // or it is a part of one that has counted
    busyUntil.set(thread, ts + dur);
    if (name !== 'FireAnimationFrame') spent += tdur;
  }
  return spent / 1000 / spins;
}
