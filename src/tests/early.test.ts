/** Players are quicker than packages: what they tap before its feature has started opens all the same, as soon as it can. */

import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { holdInterruptions } from '../framework/screen/interrupt.ts';
import { Lobby } from '../lobby/api.ts';
import { lobby } from '../lobby/lobby.ts';
import { lobbySteps } from '../lobby/steps.ts';
import { Machines } from '../machine/api.ts';
import { lottoOf } from '../offers/lotto-bonus/stand-in.ts';
import { megaOf } from '../offers/mega-bonus/stand-in.ts';
import type { Host } from '../runtime/host.ts';
import { runSession } from '../shell/play.ts';
import type { Story } from '../stand-in/story.ts';
import { modules, offerPlaces, reels, type Visit } from './days.ts';
import { playerOf } from './story-player.ts';
import { loadClient } from './testkit.ts';

beforeAll(async () => void (await loadClient()));
afterEach(() => void vi.useRealTimers());

/** Milliseconds that packages take, and those that come last. */
const [late, last] = [2000, 6000];
const machineId = 664;

/** A machine without reels, but with the places around them that features fill. */
function machine(host: Host, id: number): Promise<number | undefined> {
  offerPlaces(host);
  return reels(host, id);
}

/** They come to the lobby, or by a link to a machine, while the packages of all features are on their way. */
async function comeTo(room: string, isLast: (name: string, i: number) => boolean, given?: Story['given']): Promise<Visit> {
  for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const visit = await playerOf({ ...(given && { given }) }).begin();
  const onItsWay = (module: (typeof modules)[number], i: number) => ({
    ...module,
    load: () => new Promise((come) => setTimeout(come, isLast(module.name, i) ? last : late)).then(module.load),
  });
  const playing = runSession(visit.session, {
    modules: modules.map(onItsWay),
    steps: lobbySteps,
    link: async () => (room === 'machine' ? machineId : undefined),
    lobby: { visit: lobby, opened: Lobby.opened, loaded: Lobby.loaded },
    machine: { visit: machine, opened: Machines.ready },
  });
  playing.catch(() => {}); // it ends with the session
  return visit;
}

const isThere = (visit: Visit, button: string) => visit.read().buttons.some((name) => name.endsWith(`#${button}`));

/** Until the player can tap it, or gives up. */
async function comes(visit: Visit, button: string): Promise<void> {
  for (let ms = 0; ms < 20_000 && !isThere(visit, button); ms += 100) await visit.pass(100);
}

const Store = 'GlimStore/Popup/sceneMainPage@.object';
const LevelBar = 'LevelBar/ArenaV2/sceneArena@.object';
const Offer = 'PersonalOffers/scenePersonalOffer@.object';

/** `behind` names the module behind the door where others start first. */
const doors: { room: 'lobby' | 'machine'; door: string; opens: string; given?: Story['given']; behind?: string }[] = [
  { room: 'lobby', door: 'collectBtn', opens: 'LottoBonus/FreeBonusScreen/scene@.object', given: (player) => (lottoOf(player).days = 5) },
  { room: 'lobby', door: 'collectBtn', opens: 'MegaBonus/scene@.object', given: (player) => (megaOf(player).collected = 3) },
  { room: 'lobby', door: 'levelBtn', opens: LevelBar },
  { room: 'lobby', door: 'coinsContainer', opens: Store },
  { room: 'lobby', door: 'currencyBtn', opens: Store },
  { room: 'lobby', door: 'dealBtn', opens: Offer },
  { room: 'machine', door: 'levelBtn', opens: LevelBar },
  { room: 'machine', door: 'coinsContainer', opens: Store },
  { room: 'machine', door: 'currencyBtn', opens: Store },
  { room: 'machine', door: 'dealBtn', opens: Offer },
  { room: 'machine', door: 'mspInfoBtn', opens: 'FeatureInfo/sceneFeatureInfo@.object', behind: 'FeatureInfoModule' },
];

test.each(doors)('$room, $door: tapped as soon as it can be, it opens $opens once', async ({ room, door, opens, given, behind }) => {
  const visit = await comeTo(room, (name) => name === behind, given);
  const release = holdInterruptions(visit.session);
  await comes(visit, door);
  await visit.tap(door);
  release(); // what greets the player could now come first
  const isOpenOrCovered = !isThere(visit, door);
  await visit.pass(last);
  await visit.back();
  const popups = visit.takeOpened().flatMap((one) => (one.startsWith('a guide') ? [] : one.split(' + ')[0]!));
  await visit.logOut();
  expect({ isOpenOrCovered, first: popups[0], times: popups.filter((one) => one === opens).length }).toEqual({
    isOpenOrCovered: true,
    first: opens,
    times: 1,
  });
});

test('whoever comes back to the lobby while features start waits for none of them', async () => {
  const visit = await comeTo('machine', (_, i) => i % 2 > 0); // so that some already have questions to others
  await comes(visit, 'homeBtn');
  holdInterruptions(visit.session);
  await visit.pass(late + 500);
  await visit.tap('homeBtn');
  const isFree = isThere(visit, 'GameButton');
  await visit.logOut();
  expect(isFree).toBe(true);
});
