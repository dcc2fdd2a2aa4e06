/** What players wait for, and what a frame costs, for somebody to whom everything is open: each feature, each event, each machine. */

import { gzipSync } from 'node:zlib';
import type { Page, Response } from 'playwright-core';
import { days } from '../src/runtime/durations.ts';
import { segments } from '../src/runtime/server/flags.ts';
import { calendar } from '../src/stand-in/calendar.ts';
import { seasonAt } from '../src/stand-in/time.ts';
import { skipDrawing } from '../tools/graphics-card.ts';
import { Player } from '../tools/player.ts';
import {
  allFlagsOff,
  answersOf,
  autoSpin,
  frames,
  glide,
  inGame,
  leftAlone,
  type OpenGame,
  openEverything,
  opening,
  richMachine,
  scriptInFrame,
  toTheLobby,
} from './game.ts';
import { least, measuredOnce, type Row, type Run, times } from './row.ts';

const window = { width: 1280, height: 720 };
/** So small that drawing without a graphics card doesn't drown everything else. */
const small = { width: 480, height: 270 };

/** The player once everything is open to them, before they come back. */
const asRich = <R>(run: Run, viewport: typeof window, play: (page: Page, game: OpenGame) => Promise<R>): Promise<R> =>
  inGame(run, 'players', async (game) => {
    const page = await game.newPage(viewport);
    await openEverything(game, page);
    return play(page, game);
  });

/** As a server sends it: texts are compressed. */
async function sizeOf(response: Response): Promise<number> {
  const body = await response.body().catch(() => Buffer.alloc(0)); // a redirection has none
  return /javascript|json|html|css/.test(response.headers()['content-type'] ?? '') ? gzipSync(body).length : body.length;
}

/** ms to the lobby, and MB of all that comes before the first tile's picture is asked for. */
async function visit(page: Page) {
  const before: Response[] = [];
  const collect = (response: Response) => {
    if (!response.url().endsWith('/server/events')) before.push(response); // nobody reads the answer, so its end may take minutes
  };
  page.on('response', collect);
  const firstTile = page.waitForRequest(/\/remote\/tiles\/.*\.webp/).then(() => page.off('response', collect));
  const [ms] = await Promise.all([toTheLobby(page), firstTile]);
  const sizes = await Promise.all(before.map(sizeOf));
  return { ms, megabytes: sizes.reduce((sum, size) => sum + size, 0) / 1e6 };
}

async function scroll(page: Page): Promise<void> {
  await leftAlone(new Player(page), '//GameButton');
  await glide(page, 'games');
}

/** Spins by itself, with a win every third time. */
async function spin(page: Page, { server }: OpenGame): Promise<void> {
  const player = new Player(page);
  await server.force(await player.me(), ...Array.from({ length: 40 }, (_, spin) => (spin % 3 ? 'nothing' : 'win')));
  await autoSpin(player);
}

const arenaGameFlags = [
  'HitGame',
  'Tumblefold',
  'DiggingDog',
  'BlastSeasonal',
  'MapCraze',
  segments.DOORS_GAME,
  'Lava',
  'RollerWins',
  'SkuMachine',
  'GlimCity',
  'SmashAhead',
  'Towers',
  segments.SNAKES_AND_LADDERS,
  'SnakesV2',
];

/** The way in on devices that have never seen the game, also without arena games, and into the store. */
const comingIn = measuredOnce((run) =>
  asRich(run, window, async (rich, game) => {
    const first = await game.newPage(window, rich, skipDrawing); // the first tile's picture must come
    const { ms, megabytes } = await visit(first);
    const player = new Player(first);
    const toTheStore = () => opening(player, '//buyBtn', '//storeScroll//btnBuy', 6);
    const store = await least(times(run, 6), toTheStore); // the first fills the cache
    await first.close();

    const toTheLobbyAnew = async () => {
      const page = await game.newPage(window, rich);
      return toTheLobby(page).finally(() => page.close());
    };
    const lobby = Math.min(ms, await least(times(run, 5) - 1, toTheLobbyAnew));
    await game.server.flags(Object.fromEntries(arenaGameFlags.map((flag) => [flag, false])));
    return { megabytes, lobby, store, withoutArenaGames: await least(times(run, 5), toTheLobbyAnew) };
  }),
);

/** Script in a frame of hall and machine, and for the answer to a spin with all messages that come with it. */
const playing = measuredOnce((run) =>
  asRich(run, small, async (page, game) => {
    const spins = times(run, 20);
    await toTheLobby(page);
    await scroll(page);
    const hall = await scriptInFrame(page, frames(run));
    await page.goto(`/?gameid=${richMachine}`);
    await spin(page, game);
    const answer = await answersOf(page, game, spins);
    const machine = await scriptInFrame(page, frames(run));
    await game.server.flags(await allFlagsOff());
    await page.goto(`/?gameid=${richMachine}`);
    await spin(page, game);
    return { hall, machine, answer, plainAnswer: await answersOf(page, game, spins) };
  }),
);

/** Of these, one has the party and one the heroes beside its reels. */
const eventMachines = [391, 571];
const events = [...calendar].flatMap(([flag, { runs }]) => (runs ? [{ flag, runs }] : []));
const except = (running: typeof events) => Object.fromEntries(events.map((event) => [event.flag, running.includes(event)]));

/** The events of the day on which most run, as players meet them: those of the rich don't take turns. */
function eventsOfAFullDay(): typeof events {
  const runningOn = (day: number) => events.filter(({ runs }) => days(day) < seasonAt(runs, days(day)).endsAt);
  return Array.from({ length: 56 }, (_, day) => runningOn(day)).reduce((most, some) => (some.length > most.length ? some : most));
}

/**
 * Script in a frame of machines at rest, and for a spin's answer, with every event at once, with those of a day, and without
 * any. Each has a player of its own: meters that are always there fill while they play, and then have nothing more to tell.
 */
const besideEvents = measuredOnce(async (run) => {
  const beside = (running: typeof events) =>
    asRich(run, small, async (page, game) => {
      await game.server.flags({ ...except(running), Rank: false }); // a new rank waits to be seen, and no spin begins meanwhile
      let [idle, answer] = [0, 0];
      const machines = eventMachines.slice(0, times(run, eventMachines.length));
      for (const id of machines) {
        await page.goto(`/?gameid=${id}`);
        await leftAlone(new Player(page), '//spinBtn');
        idle += (await scriptInFrame(page, frames(run))) / machines.length;
        await spin(page, game);
        answer += (await answersOf(page, game, times(run, 20))) / machines.length;
      }
      return { idle, answer };
    });
  const every = await beside(events);
  if (run.isQuick) return { every, ofADay: every, none: every };
  return { every, ofADay: await beside(eventsOfAFullDay()), none: await beside([]) };
});

/** The first story of each, in which the player opens it. */
const arenaGames = [
  'arena-games/battleship/pond',
  'arena-games/blast/glacier',
  'arena-games/city/city',
  'arena-games/claw-machine/arcade',
  'arena-games/digging/garden',
  'arena-games/doors/train',
  'arena-games/lava/join',
  'arena-games/map-board/desert',
  'arena-games/roller-wins/bought',
  'arena-games/smash-ahead/wall',
  'arena-games/snakes/carpet',
  'arena-games/snakes-v2/galaxy',
  'arena-games/towers/meadow',
];
const arenas = [
  ...arenaGames,
  'albums/glim-cards/album',
  'albums/scapes/bedroom',
  'albums/vevu/armoury',
  'clans/clans/member',
  'events/chase/road',
  'events/dashes/begun',
  'events/party/begun',
  'progression/hall-of-fame/arena',
  'progression/mes/begun',
  'progression/quest/firstIsland',
  'social/club/deluxe',
  'social/streak/friends',
];

const opensByItself = 'arena-games/hit-game/striker';

/** Its story waits until the last stone has fallen into the wall. */
const opensWith: Readonly<Record<string, string>> = { 'arena-games/smash-ahead/wall': 'playBtn' };

/** ms from the tap to each arena, once its pictures have been there, and of script in a frame of those that are games. */
const inArenas = measuredOnce((run) =>
  inGame(run, 'development', async ({ newPage }) => {
    const page = await newPage(small);
    const [opened, games]: { readonly arena: string; readonly ms: number }[][] = [[], []];
    for (const arena of run.isQuick ? arenas.slice(0, 1) : [...arenas, opensByItself]) {
      await page.goto(`/?screen=feature&story=features/${arena}`);
      await page.waitForFunction(() => globalThis.told);
      const reopen = () => page.evaluate(async (part) => (await told!).reopen(part), opensWith[arena]);
      if (arena !== opensByItself) opened!.push({ arena, ms: await least(times(run, 3), reopen) });
      await page.evaluate(async () => (await told!).rest());
      if (arena.startsWith('arena-games')) games!.push({ arena, ms: await scriptInFrame(page, frames(run)) });
    }
    return { opened: opened!, games: games! };
  }),
);

const eventsNamed = { every: 'Every event at once', ofADay: 'The events of a full day' };

export default [
  {
    what: 'Everything on: login to lobby, first visit; aim',
    measure: async (run) => ({ ours: (await comingIn(run)).lobby, plain: 1200 }),
  },
  {
    what: 'Everything on: all that comes before the first tile; aim',
    unit: 'MB',
    measure: async (run) => ({ ours: (await comingIn(run)).megabytes, plain: 3 }),
  },
  { what: 'Everything on: tap to the store; aim', measure: async (run) => ({ ours: (await comingIn(run)).store, plain: 300 }) },
  {
    what: 'Everything on: script in a frame of the gliding hall; aim',
    measure: async (run) => ({ ours: (await playing(run)).hall, plain: 0.5 }),
  },
  {
    what: 'Everything on: script in a frame of auto spin; aim',
    measure: async (run) => ({ ours: (await playing(run)).machine, plain: 0.5 }),
  },
  {
    what: "Everything on: script for a spin's answer, beside all off",
    async measure(run) {
      const { answer, plainAnswer } = await playing(run);
      return { ours: answer, plain: plainAnswer };
    },
  },
  ...(['every', 'ofADay'] as const).flatMap((which): Row[] => [
    {
      what: `${eventsNamed[which]}: script in a frame of a machine at rest, beside none`,
      async measure(run) {
        const { [which]: ours, none } = await besideEvents(run);
        return { ours: ours.idle, plain: none.idle };
      },
    },
    {
      what: `${eventsNamed[which]}: script for a spin's answer; aim, 1 ms above none`,
      async measure(run) {
        const { [which]: ours, none } = await besideEvents(run);
        return { ours: ours.answer, plain: none.answer + 1 };
      },
    },
  ]),
  {
    what: 'Tap to the slowest arena; aim',
    async measure(run) {
      const opened = (await inArenas(run)).opened.toSorted((a, b) => b.ms - a.ms);
      return { ours: opened[0]!.ms, plain: 300, note: opened.map(({ arena, ms }) => `${arena} ${Math.round(ms)}`).join(', ') };
    },
  },
  {
    what: 'Script in a frame of the dearest arena game, beside auto spin',
    async measure(run) {
      const measured = (await inArenas(run)).games.toSorted((a, b) => b.ms - a.ms);
      const note = measured.map(({ arena, ms }) => `${arena} ${ms.toFixed(2)}`).join(', ');
      return { ours: measured[0]!.ms, plain: (await playing(run)).machine, note };
    },
  },
  {
    what: 'Login to lobby with all arena games, beside without them',
    async measure(run) {
      const { lobby, withoutArenaGames } = await comingIn(run);
      return { ours: lobby, plain: withoutArenaGames };
    },
  },
] satisfies Row[];
