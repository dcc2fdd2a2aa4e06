/** Operators switch features off, and events end, while players have them before their eyes: nothing of them stays on. */

import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { widgets } from '../framework/widgets/widget.ts';
import { games } from '../lobby/api.ts';
import { medals, ribbons } from '../lobby/tiles/indications.ts';
import { Machines } from '../machine/api.ts';
import { answerBetRequests } from '../machine/bet-requests.ts';
import { betsOpen, Entries } from '../machine/entries.ts';
import type { Host } from '../runtime/host.ts';
import { FeaturesChanged } from '../runtime/server/features.ts';
import type { Flag } from '../runtime/server/flags.ts';
import { Signal } from '../runtime/signal.ts';
import { featuresOf, switchFor } from '../stand-in/flags.ts';
import { tell } from '../stand-in/people.ts';
import type { Player } from '../stand-in/player.ts';
import { openBets } from '../store/bets/api.ts';
import { modules, offerPlaces, type Visit } from './days.ts';
import { playerOf } from './story-player.ts';
import { loadClient } from './testkit.ts';

beforeAll(async () => void (await loadClient()));
afterEach(() => void vi.useRealTimers());

const flagsOf = (isRestartable: boolean) =>
  modules.flatMap(({ flags, anyOf = [], restartable = false }) => (restartable === isRestartable ? [...flags, ...anyOf] : []));
/** Of features that may end within a session. Others stay until the next login, and so does the panel in which they are seen. */
const lasting = new Set<Flag>([...flagsOf(false), 'gb20MachinePanelMain']);
const flags = flagsOf(true).filter((flag) => !lasting.has(flag));
const turnAll = (player: Player, isOn: boolean) => switchFor(player, Object.fromEntries(flags.map((flag) => [flag, isOn])));

/** A machine without reels, but with its bets. */
async function machine(host: Host, id: number): Promise<number | undefined> {
  offerPlaces(host);
  const [smartBet, entries] = [await openBets(host, id), new Entries()];
  entries.set(betsOpen, true);
  const bets = smartBet.availableBets.map(({ totalBet }) => totalBet);
  const info = () => ({ ...smartBet.info, baseTotalBet: smartBet.currentBet.baseBet });
  answerBetRequests(host, { machine: { id }, entries, bets, spinDue: new Signal() }, smartBet, info);
  host.publish(Machines.ready, { machine: id });
  return (await host.next(Machines.leave)).to;
}

async function sitDown(id: number, isOn: boolean): Promise<Visit> {
  for (const level of ['log', 'info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const player = playerOf({ given: (one) => turnAll(one, isOn) });
  const visit = await player.logIn(machine);
  await visit.greetings(1000);
  await visit.openMachine(id);
  await visit.greetings(1000);
  return visit;
}

async function switchAllOff({ server, pass }: Visit): Promise<void> {
  server.change((player) => {
    turnAll(player, false);
    tell(player, FeaturesChanged, featuresOf(player), { confirm: false });
  });
  await pass(5000);
}

/** What others show of a feature: its mark on tiles, its widget, a button. */
const tracesIn = (visit: Visit): string[] => [
  ...([...ribbons, ...medals, 'gameCraze'] as const).flatMap((mark) =>
    visit.session
      .get(games)
      .idsWith(mark)
      .map((id) => `${mark} on the tile of ${id}`),
  ),
  ...visit.session.get(widgets).value.map(({ id }) => `the widget ${id}`),
  ...visit.read().buttons,
];

test('nothing is left of what the operators have switched off', async () => {
  const before = await sitDown(265, true);
  const shown = tracesIn(before).length;
  await switchAllOff(before);
  const left = tracesIn(before);
  await before.logOut();
  const never = await sitDown(265, false);
  const usual = new Set(tracesIn(never));
  await never.logOut();
  expect(shown).toBeGreaterThan(left.length);
  expect(left.filter((trace) => !usual.has(trace))).toEqual([]);
});

test.each([
  [265, 'mega_pods'],
  [398, 'scapes'],
  [478, 'glim_heroes'],
])('nobody in machine %i pays the raised bet "%s" any longer', async (id, key) => {
  const visit = await sitDown(id, true);
  const { session } = visit;
  const raised: unknown[] = [];
  const look = async (me: Host) => void raised.push((await me.ask(Machines.currentBet))?.antebetModels.map((one) => one.key));
  session.start((me) => me.ask(Machines.setAntebet, { key, isOn: true }));
  await visit.pass(1000);
  session.start(look);
  await switchAllOff(visit);
  session.start(look);
  await visit.pass(100);
  await visit.logOut();
  expect(raised).toEqual([[key], []]);
});
