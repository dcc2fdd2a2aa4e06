/** From a tap on the icon to the lobby, in the game as players get it. All figures are read from the browser's own trace. */

import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Browser, BrowserContext } from 'playwright-core';
import { neverDraw } from '../tools/graphics-card.ts';
import { inGame, patience, readyGame } from './game.ts';
import { measuredOnce, type Row, type Run, times } from './row.ts';

/** Times are in microseconds; `tdur` is what the processor has worked of `dur`. */
interface Traced {
  readonly name: string;
  readonly ph: string;
  readonly pid: number;
  readonly tid: number;
  readonly ts: number;
  readonly dur?: number;
  readonly tdur?: number;
  readonly args: {
    readonly data?: {
      readonly url?: string;
      readonly documentLoaderURL?: string;
      readonly encodedDataLength?: number;
      /**
       * On `first picture` this is a number as text, which becomes `frames`.
       */
      readonly detail?: string;
    };
  };
}

async function trace({ isQuick }: Run, browser: Browser, device: BrowserContext, address: string): Promise<readonly Traced[]> {
  const page = await device.newPage();
  page.setDefaultTimeout(patience);
  if (isQuick) await neverDraw(page);
  // Starts before the page is opened, since `figuresOf` counts from `navigationStart`, and stops
  // after the lobby, whose mark it needs as well.
  await browser.startTracing(page, { categories: ['devtools.timeline', 'v8.execute', 'blink.user_timing'] });
  await page.goto(address, { waitUntil: 'commit' });
  await readyGame(page, "performance.getEntriesByName('StartToLobby').length > 0");
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as { readonly traceEvents: Traced[] };
  await page.close();
  // `figuresOf` relies on this order: `find` has to meet the earliest event first, and the sum of
  // script an outer call before those inside it.
  return traceEvents.sort((a, b) => a.ts - b.ts);
}

const scriptWork = new Set(['FunctionCall', 'EvaluateScript', 'v8.evaluateModule', 'v8.compileModule', 'RunMicrotasks']);

function figuresOf(all: readonly Traced[]) {
  // The address must begin with `http`, which passes over the navigation to a blank page.
  const began = all.find(({ name, args }) => name === 'navigationStart' && args.data?.documentLoaderURL?.startsWith('http'))!.ts;
  // `e` is the end of a measure that spans time, so `ts` is when the lobby was reached. Its
  // process is the game's, and events of others are dropped below.
  const { ts: lobby, pid: game } = all.find(({ name, ph }) => name === 'StartToLobby' && ph === 'e')!;
  const events = all.filter(({ ts, pid }) => pid === game && ts >= began && ts <= lobby);
  const first = (wanted: string) => events.find(({ name }) => name === wanted);
  const painted = first('firstContentfulPaint'); // a page's splash moves from the start

  let script = 0;
  // Goes by thread, as a worker can run at the same time as the page. A call at 100 that lasts 50
  // keeps its thread busy until 150: one at 120 is inside it and skipped, one at 150 counts anew.
  const busyUntil = new Map<number, number>();
  for (const { name, tid, ts, dur = 0, tdur = 0 } of events) {
    if (!scriptWork.has(name) || ts < (busyUntil.get(tid) ?? 0)) continue; // or it is a part of one that has counted
    // Only the processor's time is added up, but the end below goes by `dur`, since nesting is a
    // matter of the clock.
    script += tdur;
    busyUntil.set(tid, ts + dur);
  }
  // `frames` is NaN where no `first picture` was marked, while `picture` and `moving` fall back on
  // the first paint.
  return {
    picture: ((first('first picture') ?? painted)!.ts - began) / 1000,
    moving: ((first('moving picture') ?? painted)!.ts - began) / 1000,
    lobby: (lobby - began) / 1000,
    script: script / 1000,
    bytes: events.reduce((sum, { name, args }) => sum + (name === 'ResourceFinish' ? args.data!.encodedDataLength! : 0), 0) / 1024,
    frames: Number(first('first picture')?.args.data?.detail),
  };
}
type Figures = ReturnType<typeof figuresOf>;

const pages = { Phone: 'phone.html?login=guest', Web: 'web.html' };
type Edition = keyof typeof pages;

/** Each round has a new device, and starts the game twice on it. Of each figure the middle one counts. */
const measured = measuredOnce(async (run) => {
  const rounds = times(run, 3);
  const starts: { readonly edition: string; readonly cache: string; readonly figures: Figures }[] = [];
  await inGame(run, 'players', async ({ browser, url }) => {
    for (let round = 0; round < rounds; round++)
      for (const [edition, page] of Object.entries(pages)) {
        // A new context has an empty cache, so the first start is the cold one. The second finds
        // what the first has left, which is why the device stays open between them.
        const device = await browser.newContext({ viewport: { width: 640, height: 360 } });
        for (const cache of ['cold', 'warm'])
          starts.push({ edition, cache, figures: figuresOf(await trace(run, browser, device, url + page)) });
        await device.close();
      }
  });
  // The middle of three rounds is at 3 >> 1 = 1; a single round gives 0, its only figure.
  return (edition: Edition, cache: 'cold' | 'warm', figure: keyof Figures) =>
    starts
      .filter((start) => start.edition === edition && start.cache === cache)
      .map(({ figures }) => figures[figure])
      .sort((a, b) => a - b)[rounds >> 1]!;
});

const warmAndCold = (edition: Edition, what: string, figure: keyof Figures, unit = 'ms'): Row => ({
  what: `${edition}: ${what}; warm, cold`,
  unit,
  async measure(run) {
    const middle = await measured(run);
    return { ours: middle(edition, 'warm', figure), plain: middle(edition, 'cold', figure) };
  },
});
/** KB, compressed, of what the first script brings. */
async function startScripts(run: Run): Promise<number> {
  const { folder } = await run.client('players');
  const scripts = new Map([[resolve(folder, 'client/early-preloader.js'), '']]);
  // The map grows while it is walked, and `keys()` also comes to what was added, so this follows
  // the imports to their end. Without the check with `has`, a script that is imported again would
  // lose the code already read and count as empty.
  for (const file of scripts.keys()) {
    const code = readFileSync(file, 'utf8');
    scripts.set(file, code);
    // Only static imports of relative paths match. In `import("./a.js")` a bracket comes before
    // the quote, so what is fetched later stays out.
    for (const [, imported] of code.matchAll(/\b(?:from|import)\s*"(\.[^"]+\.js)"/g)) {
      const path = resolve(file, '..', imported!);
      if (!scripts.has(path)) scripts.set(path, '');
    }
  }
  return [...scripts.values()].reduce((sum, code) => sum + gzipSync(code).length, 0) / 1024;
}
const besideAim = (what: string, figure: keyof Figures, aim: number, unit: string): Row => ({
  what: `Phone: ${what}; cold, aim`,
  unit,
  measure: async (run) => ({ ours: (await measured(run))('Phone', 'cold', figure), plain: aim }),
});

export default [
  {
    what: 'Phone: scripts before the splash; cold, aim',
    unit: 'KB',
    measure: async (run) => ({ ours: await startScripts(run), plain: 60 }),
  },
  besideAim('first script to splash', 'frames', 3, 'frames'),
  warmAndCold('Phone', 'icon to splash', 'picture'),
  ...(['Phone', 'Web'] as const).flatMap((edition) => [
    warmAndCold(edition, 'icon to a moving picture', 'moving'),
    warmAndCold(edition, 'icon to lobby', 'lobby'),
    warmAndCold(edition, 'script time until then', 'script'),
    warmAndCold(edition, 'downloads until then', 'bytes', 'KB'),
  ]),
] satisfies Row[];
