import { rankOf } from '../../src/features/progression/ranks/stand-in.ts';
import { inboxOf } from '../../src/features/shared/in-app-messages/stand-in.ts';
import { tutorialsOf } from '../../src/features/shared/tutorial/stand-in.ts';
import type { Wanted } from '../../src/machine/stand-in/rulebook.ts';
import { clock } from '../../src/runtime/clock.ts';
import { flagNamed, segments } from '../../src/runtime/server/flags.ts';
import { ClockMoved } from '../../src/runtime/server/time.ts';
import type { Status } from '../../src/runtime/wallet.ts';
import { refreshFlags, switchFor } from '../../src/stand-in/flags.ts';
import { grant, inventoryOf, type Item } from '../../src/stand-in/inventory.ts';
import { tell } from '../../src/stand-in/people.ts';
import { type Player, statusOf } from '../../src/stand-in/player.ts';
import { makeRich } from '../../src/stand-in/story.ts';
import type { Manner } from '../../src/stand-in/stranger.ts';
import type { Game } from './game.ts';
import type { Gateway } from './gateway.ts';
import type { gatherStories } from './gather.ts';
import { Latest } from './latest.ts';
import type { Realtime } from './realtime.ts';
import type { Fields } from './request.ts';

/** What goes wrong with a request on its way. */
export interface Fault {
  /** Answered with this HTTP status, without a word of the game. */
  readonly status?: number;
  /** Refused with this error code. */
  readonly code?: number;
  /** ms that the answer is late. */
  readonly delay?: number;
  /** The request is served, but its answer gets lost. */
  readonly drop?: boolean;
  /** The request is served, but only half of its answer arrives. */
  readonly halve?: boolean;
  /** The request arrives twice. */
  readonly double?: boolean;
}
export interface Trouble extends Fault {
  /** Beginning of the paths that it meets. */
  readonly path: string;
  /** By default any: where something is sent, it may also be read, at any moment. */
  readonly method?: 'GET' | 'POST';
  /** How many requests it meets; by default one. */
  readonly times?: number;
  /** How likely it meets each of them, from 0 to 1; by default surely. */
  readonly chance?: number;
}

/** The state that tests steer, beside the game itself. */
export class FaultInjector {
  hasWebSocket = true;
  readonly seen = new Latest<{ readonly path: string; readonly fields: Fields }>(1000);
  #troubles: { readonly trouble: Trouble; left: number }[] = [];

  add(trouble: Trouble): void {
    this.#troubles.push({ trouble, left: trouble.times ?? 1 });
  }

  clear(): void {
    this.#troubles = [];
  }

  /** Notes the request, and says what happens to it. */
  meet(method: string | undefined, path: string, fields: Fields): Fault {
    this.seen.add({ path, fields });
    const met = this.#troubles.find(
      ({ trouble, left }) =>
        left > 0 && path.startsWith(trouble.path) && (trouble.method ?? method) === method && Math.random() < (trouble.chance ?? 1),
    );
    if (met) met.left--;
    return met?.trouble ?? {};
  }
}

/** These greet every player, some of them late, and would stand before the stories of other features. */
const greeters = {
  [segments.ON_BOARDING_TUTORIAL]: '/tutorial',
  [segments.LEVEL_RUSH]: '/level-rush',
  'level-rush-rally.level-rush-rally-client-feature': '/level-rush-rally',
  Mes: '/mes',
  HallOfFame: '/hall-of-fame',
  SocialStreak: '/streak',
  stampCardMiniGame: '/stamp-cards',
  gachaMinigame: '/gacha',
  spinnersLeague: '/spinners-league',
  xHunt: '/chase',
  xTreat: '/treat',
  skuCraze: '/sku-craze',
};

/** What tests and developers may do to a running server. Players are named by their user id. */
export const controls = (game: Game, realtime: Realtime, gateway: Gateway, faults: FaultInjector, stories: typeof gatherStories) => ({
  /** Who has logged in last. */
  player: () => game.store.people.newest,
  status: async (player: number) => JSON.parse(await game.change(player, 'control', statusOf)) as Status,
  set: (player: number, values: Partial<Pick<Player, 'coins' | 'level'>>) =>
    game.change(player, 'control', (record) => void Object.assign(record, values)),
  /** As if they had played some times before: newcomers are spared popups and films. */
  makeRegular: (player: number) => game.change(player, 'control', (record) => void (inboxOf(record).logins = 3)),
  grant: (player: number, items: readonly Item[]) => game.change(player, 'control', (record) => void grant(record, items)),
  makeRich: (player: number) => game.change(player, 'control', makeRich),
  /** The names of the workbench's stories, by feature. */
  stories: async () => Object.fromEntries(Object.entries(await stories()).map(([feature, each]) => [feature, Object.keys(each)])),
  /** Plays the server's part in a story. */
  async story(player: number, feature: string, name: string, step: 'given' | 'happens') {
    const story = (await stories())[feature]?.[name];
    if (!story) throw new Error(`${feature} has no story "${name}".`);
    await game.change(player, 'control', (record) => {
      if (step === 'given') {
        makeRich(record);
        for (const [flag, folder] of Object.entries(greeters)) if (!feature.endsWith(folder)) switchFor(record, { [flag]: false });
        switchFor(record, { unlockShinySets: false }); // cards that stories give open one, whose popup may come late
        // They wait for a tap, and everything else for them.
        tutorialsOf(record).all = ['MAX_BET', 'BIG_NUMBERS'].map((tutorialType) => ({ tutorialType, position: 0, isCompleted: true }));
        rankOf(record).rank = 20; // the first spin of somebody so rich would lift them from the lowest, and its popup cover the story
      }
      story[step]?.(record);
    });
  },
  /** How many gems and other items the player has, by SKU id. */
  inventory: async (player: number) => JSON.parse(await game.change(player, 'control', inventoryOf)) as Record<string, number>,
  /** All that has changed the player's coins or items, oldest first. */
  journal: (player: number) => game.store.journal(player),
  /**
   * The next spins bring these outcomes: "freeSpins", "win", "nothing" … A number is one of those that the machine has.
   * `{ P_3_1: 12 }` is an icon for that cell.
   */
  force: (player: number, ...outcomes: Wanted[]) => void game.wanted.set(player, outcomes),
  /** The server says something unasked. */
  push: (player: number, type: string, payload: object, confirm = false) => realtime.push(player, { type, payload, confirm }),
  /** Switches features and segments: `{ piggyBankV2: false }`. */
  flags(flags: Readonly<Record<string, boolean>>) {
    for (const [name, isOn] of Object.entries(flags)) game.store.switched.set(flagNamed(name), isOn);
    for (const player of realtime.connected) realtime.push(player, game.featuresNow(player));
  },
  /** Time passes at once, for the server and for all who play: `skip(days(3))`. */
  async skip(ms: number) {
    await game.skip(ms);
    const moved = (player: Player) => {
      tell(player, ClockMoved, { now: clock.now() }, { confirm: false });
      refreshFlags(player);
    };
    await Promise.all(realtime.connected.map((player) => game.change(player, 'control', moved)));
  },
  /** The player's sessions are unknown from now on. */
  revoke: (player: number) => game.store.people.closeSessions(player),
  /** So are the tokens of their accounts: only their platforms can let them in again. */
  doubt: (player: number) => game.store.people.forgetTokens(player),
  /** Without them the server answers like any other: see `extras.ts`. */
  extras: (areSent: boolean) => void (game.sendsExtras = areSent),
  /** From now on the server answers like somebody else's: see `src/stand-in/stranger.ts`. */
  stranger: (...manners: Manner[]) => void (game.manners = manners),
  trouble: (trouble: Trouble) => faults.add(trouble),
  calm: () => faults.clear(),
  /** What was asked lately on paths that begin so. */
  seen: (path: string) => faults.seen.all().filter((request) => request.path.startsWith(path)),
  /** What the player's client has said over the realtime connection. */
  heard: (player: number) => realtime.heard(player),
  cut: () => realtime.cut(),
  /** The gateway moves everybody to another server. */
  migrate: () => gateway.migrate(),
  silence: () => realtime.silence(),
  webSocket: (works: boolean) => void (faults.hasWebSocket = works),
});
type Controls = ReturnType<typeof controls>;
type Remote<T> = { readonly [K in keyof T]: T[K] extends (...args: infer A) => infer R ? (...args: A) => Promise<Awaited<R>> : never };

/** Steers the server at this address: `await steer(address).force(player, 'freeSpins')`. */
export const steer = (address: string) =>
  new Proxy({} as Remote<Controls>, {
    get:
      (_, name: string) =>
      async (...args: unknown[]) => {
        // A connection that waits for the next call may be closed by the server at the very moment in which that comes.
        const request = { method: 'POST', body: JSON.stringify(args), headers: { connection: 'close' } };
        const answer = await fetch(`${address}/server/control/${name}`, request);
        const text = await answer.text();
        if (!answer.ok) throw new Error(`The server cannot ${name}: ${text}`);
        return text ? (JSON.parse(text) as unknown) : undefined;
      },
  });
