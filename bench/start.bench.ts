import type { Page } from 'playwright-core';
import { Player } from '../tools/player.ts';
import { allFlagsOff, inGame, type OpenGame, opening, toTheLobby } from './game.ts';
import { least, type Row, type Run, times } from './row.ts';

/** A guest with a browser and a game server of their own. */
const asGuest = <R>(run: Run, play: (page: Page, server: OpenGame['server']) => Promise<R>): Promise<R> =>
  inGame(run, 'players', async ({ server, newPage }) => play(await newPage({ width: 1280, height: 720 }), server));

/** Times the way to their clan for one of its members, beside the aim. */
const asMember = (run: Run, measure: (page: Page, toTheClan: () => Promise<number>) => Promise<number>) =>
  asGuest(run, async (page, server) => {
    await toTheLobby(page);
    const player = new Player(page);
    await server.story(await player.me(), 'features/clans/clans', 'member', 'given');
    await server.flags({ levelMap: false }); // its introduction would come first
    await toTheLobby(page); // where clans are open to them now
    const toTheClan = () => opening(player, '//iconBtn[.//iconTxt[@text = "CLANS"]]', '//users//userBtn', 4);
    return { ours: await measure(page, toTheClan), plain: 300 };
  });

const far = 500; // ms for each answer: so long that drawing hides no request that waits for another

/** ms in which players look round in the lobby, and what they will see next comes. The game keeps asking, so its network never rests. */
const lookingRound = 5000;

/** KB of scripts that the page gets until then. */
async function scriptsUpToTheLobby(page: Page): Promise<number> {
  const sizes: Promise<number>[] = [];
  page.on('response', (response) => {
    if (response.url().endsWith('.js')) sizes.push(response.body().then(({ length }) => length / 1024));
  });
  await toTheLobby(page);
  await page.waitForTimeout(lookingRound);
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
}

export default [
  {
    what: 'Login to lobby, first visit, beside the aim of 1 s',
    measure: async (run) => ({ ours: await least(times(run, 3), () => asGuest(run, toTheLobby)), plain: 1000 }),
  },
  {
    what: 'Login to lobby with a far server, beside two trips',
    measure: (run) =>
      asGuest(run, async (page, server) => {
        await toTheLobby(page);
        await server.trouble({ path: '', delay: far, times: 1000 });
        return { ours: await least(times(run, 3), () => toTheLobby(page)), plain: 2 * far }; // the login, then all the rest at once
      }),
  },
  {
    what: 'Tap to clan with a warm cache, beside the aim of 300 ms',
    measure: (run) =>
      asMember(run, async (_, toTheClan) => {
        await toTheClan();
        return least(times(run, 5), toTheClan);
      }),
  },
  {
    what: 'First tap to clan after a login, beside 300 ms',
    measure: (run) =>
      asMember(run, (page, toTheClan) =>
        least(times(run, 3), async () => {
          await toTheLobby(page);
          await page.waitForTimeout(lookingRound);
          return toTheClan();
        }),
      ),
  },
  {
    what: 'Scripts of the lobby: all features off, beside on',
    unit: 'KB',
    measure: async (run) => ({
      ours: await asGuest(run, async (page, server) => {
        await server.flags(await allFlagsOff());
        return scriptsUpToTheLobby(page);
      }),
      plain: await asGuest(run, scriptsUpToTheLobby),
    }),
  },
] satisfies Row[];
