import { readdirSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Page } from 'playwright-core';
import { preview } from 'vite';
import { steer } from '../local/server/control.ts';
import { gatherStandIns } from '../local/server/gather.ts';
import { startServer } from '../local/server/web.ts';
import type { Module } from '../src/framework/feature.ts';
import { operated } from '../src/stand-in/operators.ts';
import { launch } from '../tools/browser.ts';
import { Player } from '../tools/player.ts';
import { buildClient, builtDir } from './built.ts';
import type { Row } from './row.ts';

/** A guest with a browser and a game server of their own. */
async function asGuest<R>(play: (page: Page, server: ReturnType<typeof steer>) => Promise<R>): Promise<R> {
  await buildClient();
  const [server, browser] = await Promise.all([startServer({ control: true }), launch()]);
  const proxy = { '/server': { target: server.address, ws: true } };
  const door = await preview({ logLevel: 'silent', build: { outDir: builtDir }, preview: { port: 0, proxy } });
  try {
    const page = await browser.newPage({ viewport: { width: 1280, height: 720 }, baseURL: door.resolvedUrls!.local[0]! });
    return await play(page, steer(server.address));
  } finally {
    await browser.close();
    await Promise.all([door.close(), server.close()]);
  }
}

/** Starts the game: ms between the login's first request and the frame in which a finger could open a machine. */
async function toTheLobby(page: Page): Promise<number> {
  await page.goto('/', { waitUntil: 'commit' });
  const time = await page.waitForFunction(() => {
    if (!globalThis.tessaron?.api.all('(//GameButton)[1][@touchable]/@id').length) return undefined;
    return performance.now() - performance.getEntriesByType('resource').find(({ name }) => name.endsWith('/login'))!.startTime;
  });
  return (await time.jsonValue())!;
}

async function best(times: number, measure: () => Promise<number>): Promise<number> {
  let least = Infinity;
  for (let i = 0; i < times; i++) least = Math.min(least, await measure());
  return least;
}

/** The files of the features that need a flag, with their KB. */
async function switchable(): Promise<{ fileName: string; kb: number }[]> {
  const found = [];
  for (const path of readdirSync('src/features', { recursive: true, encoding: 'utf8' })) {
    if (!path.endsWith('module.ts')) continue;
    const file = `src/features/${path}`;
    const [module] = Object.values<Module>(await import(resolve(file)));
    const index = resolve(file, '../index.ts');
    const chunk = (await buildClient()).find((each) => each.type === 'chunk' && each.moduleIds.includes(index));
    if (chunk?.type === 'chunk' && module!.flags?.length !== 0) found.push({ fileName: chunk.fileName, kb: chunk.code.length / 1024 });
  }
  return found;
}

/** Opens something and closes it again: ms between the tap and the frame in which `count` of its buttons can be touched. */
async function opening(player: Player, button: string, part: string, count: number): Promise<number> {
  const wanted = { button: `(${button})[@touchable]`, part: `(${part})[@touchable]`, count };
  const open = async ({ button, part, count }: typeof wanted) => {
    const { api } = tessaron!;
    const began = performance.now();
    if (api.all(button).length !== 1 || !api.interact(button, ['GTClick'])) return undefined;
    while (api.all(part).length < count) await new Promise(requestAnimationFrame);
    return performance.now() - began;
  };
  // Offers and news may greet the player first.
  const time = await player.until(
    `to open ${part}`,
    async () => (await player.page.evaluate(open, wanted)) ?? (await player.touch('//closeBtn'), false),
  );
  await player.tap('//closeBtn');
  await player.gone(part);
  return time;
}

/** Times the way to their clan for one of its members, beside the aim. */
const asMember = (measure: (page: Page, toTheClan: () => Promise<number>) => Promise<number>) =>
  asGuest(async (page, server) => {
    await toTheLobby(page);
    const player = new Player(page);
    await server.story(await player.me(), 'features/clans/clans', 'member', 'given');
    await toTheLobby(page); // where clans are open to them now
    const toTheClan = () => opening(player, '//iconBtn[.//iconTxt[@text = "CLANS"]]', '//users//userBtn', 4);
    return { ours: await measure(page, toTheClan), plain: 300 };
  });

const far = 500; // ms for each answer: so long that drawing hides no request that waits for another
const sum = (files: readonly { kb: number }[]) => files.reduce((all, { kb }) => all + kb, 0);

export default [
  {
    what: 'Login to lobby, first visit, beside the aim of 1 s',
    measure: async () => ({ ours: await best(3, () => asGuest(toTheLobby)), plain: 1000 }),
  },
  {
    what: 'Login to lobby with a far server, beside two trips',
    measure: () =>
      asGuest(async (page, server) => {
        await toTheLobby(page);
        await server.trouble({ path: '', delay: far, times: 1000 });
        return { ours: await best(3, () => toTheLobby(page)), plain: 2 * far }; // the login, then all the rest at once
      }),
  },
  {
    what: 'Tap to store with a warm cache, beside the aim of 300 ms',
    measure: () =>
      asGuest(async (page) => {
        await toTheLobby(page);
        const player = new Player(page);
        const toTheStore = () => opening(player, '//buyBtn', '//storeScroll//btnBuy', 6);
        await toTheStore();
        return { ours: await best(5, toTheStore), plain: 300 };
      }),
  },
  {
    what: 'Tap to clan with a warm cache, beside the aim of 300 ms',
    measure: () =>
      asMember(async (_, toTheClan) => {
        await toTheClan();
        return best(5, toTheClan);
      }),
  },
  {
    what: 'First tap to clan after a login, beside 300 ms',
    measure: () =>
      asMember((page, toTheClan) =>
        best(3, async () => {
          await toTheLobby(page);
          await page.waitForLoadState('networkidle'); // a player looks round in the lobby first
          return toTheClan();
        }),
      ),
  },
  {
    what: 'Code of features that are off: loaded, beside all',
    unit: 'KB',
    measure: () =>
      asGuest(async (page, server) => {
        const asked: string[] = [];
        page.on('request', (request) => asked.push(request.url()));
        await gatherStandIns();
        await server.flags(Object.fromEntries([...operated.on].map((flag) => [flag, false])));
        await toTheLobby(page);
        const all = await switchable();
        return { ours: sum(all.filter(({ fileName }) => asked.some((url) => url.endsWith(fileName)))), plain: sum(all) };
      }),
  },
] satisfies Row[];
