import type { Page } from 'playwright-core';
import { Player } from '../tools/player.ts';
import { allFlagsOff, inGame, logIn, type OpenGame, opening, toTheLobby } from './game.ts';
import { least, measuredOnce, type Row, type Run, times } from './row.ts';

/** A guest with a browser and a game server of their own. */
const asGuest = <R>(run: Run, play: (page: Page, server: OpenGame['server']) => Promise<R>): Promise<R> =>
  inGame(run, 'players', async ({ server, newPage }) => play(await newPage({ width: 1280, height: 720 }), server));

/** Players look round in the lobby for some seconds, and what they will see next comes. The game keeps asking, so its network never rests. */
const lookRound = async ({ isQuick }: Run, page: Page): Promise<void> => void (isQuick || (await page.waitForTimeout(5000)));

/** ms to the lobby, and KB of the scripts that have come once the player has looked round. */
async function visit(run: Run, page: Page) {
  await page.addInitScript(() => performance.setResourceTimingBufferSize(10_000));
  const ms = await toTheLobby(page);
  await lookRound(run, page);
  const scripts = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => name.endsWith('.js'))
      .reduce((sum, { decodedBodySize }) => sum + decodedBodySize / 1024, 0),
  );
  return { ms, scripts };
}

const far = 500; // ms for each answer: so long that drawing hides no request that waits for another

/** Guests come for the first time. The last of them comes again, with a far server. */
const guests = measuredOnce(async (run) => {
  const others = await least(times(run, 3) - 1, () => asGuest(run, toTheLobby));
  return asGuest(run, async (page, server) => {
    const { ms, scripts } = await visit(run, page);
    await server.trouble({ path: '', delay: far, times: 1000 });
    return { first: Math.min(others, ms), scripts, far: await least(times(run, 3), () => toTheLobby(page)) };
  });
});

/** A member goes to their clan: for the first time after a login, and again. */
const member = measuredOnce((run) =>
  asGuest(run, async (page, server) => {
    await server.story(await logIn(page), 'features/clans/clans', 'member', 'given');
    await server.flags({ levelMap: false }); // its introduction would come first
    const player = new Player(page);
    const toTheClan = () => opening(player, '//iconBtn[.//iconTxt[@text = "CLANS"]]', '//users//userBtn', 3); // a tip may lie on the next
    const first = await least(times(run, 3), async () => {
      await toTheLobby(page);
      await lookRound(run, page);
      return toTheClan();
    });
    return { first, again: await least(times(run, 5), toTheClan) };
  }),
);

export default [
  {
    what: 'Login to lobby, first visit, beside the aim of 1 s',
    measure: async (run) => ({ ours: (await guests(run)).first, plain: 1000 }),
  },
  {
    what: 'Login to lobby with a far server, beside two trips',
    measure: async (run) => ({ ours: (await guests(run)).far, plain: 2 * far }), // the login, then all the rest at once
  },
  {
    what: 'Tap to clan with a warm cache, beside the aim of 300 ms',
    measure: async (run) => ({ ours: (await member(run)).again, plain: 300 }),
  },
  {
    what: 'First tap to clan after a login, beside 300 ms',
    measure: async (run) => ({ ours: (await member(run)).first, plain: 300 }),
  },
  {
    what: 'Scripts of the lobby: all features off, beside on',
    unit: 'KB',
    measure: async (run) => ({
      ours: await asGuest(run, async (page, server) => {
        await server.flags(await allFlagsOff());
        return (await visit(run, page)).scripts;
      }),
      plain: (await guests(run)).scripts,
    }),
  },
] satisfies Row[];
