import { afterEach, expect, test, vi } from 'vitest';
import { missionsItems } from '../features/progression/missions-center/api.ts';
import { IObservableViewContext } from '../framework/feature.ts';
import { widgets } from '../framework/widgets/widget.ts';
import type { Host } from '../runtime/host.ts';
import { type Flag, segments } from '../runtime/server/flags.ts';
import { calendar } from '../stand-in/calendar.ts';
import { hours, seasonAt } from '../stand-in/time.ts';
import { Regular } from './days.ts';
import { loadClient } from './testkit.ts';

afterEach(() => void vi.useRealTimers());

/** What leads to a game in a machine, by the ids of tiles and missions. */
function openBy(session: Host, id: string): void {
  const place = session.get(IObservableViewContext).viewContext;
  const tile = session.get(widgets).value.find(({ type }) => type === id);
  const mission = session.get(missionsItems).inOrder.find((one) => one.id === id);
  expect(tile ?? mission, `a way to ${id}`).toBeDefined();
  session.start(async () => (tile ? tile.open(tile.owner.at(place)) : mission!.checkIt(session.at(place))));
}

/** Those that come by themselves do so after some spins; the others have a tile or a mission. */
test.each<{ flag: Flag; by?: string; spins?: number; opens: string }>([
  { flag: 'Tumblefold', by: 'TUMBLEFOLD', opens: 'sceneTumblefoldArena@' },
  { flag: 'DiggingDog', by: 'DIGGING_DOG', opens: 'sceneDiggingDogArena@' },
  { flag: 'BlastSeasonal', by: 'BLAST_SEASONAL', opens: 'sceneBlastArena@' },
  { flag: 'MapCraze', by: 'MAP_CRAZE', opens: 'sceneMapCrazeArena@' },
  { flag: segments.DOORS_GAME, by: 'DOORS_GAME', opens: 'sceneGameBoard@' },
  { flag: 'Lava', spins: 12, opens: 'sceneJoin@' },
  { flag: 'RollerWins', by: 'ROLLER_WINS', opens: 'RollerWins/Arena/sceneArena@' },
  { flag: 'SkuMachine', by: 'SKU_MACHINE', opens: 'SkuMachine/Arena/sceneArena@' },
  { flag: 'GlimCity', by: 'GLIM_CITY', opens: 'sceneGlimCityArena@' },
  { flag: 'SmashAhead', spins: 40, opens: 'sceneSmashAhead' },
  { flag: 'Towers', by: 'TOWERS', opens: 'sceneTowersArena@' },
  { flag: segments.SNAKES_AND_LADDERS, by: 'SNAKES', opens: 'SnlGame/Board/sceneBoard@' },
  { flag: 'SnakesV2', by: 'SNAKES', opens: 'sceneSnlV2Arena@' },
])('whoever plays while $flag runs finds it', { timeout: 120_000 }, async ({ flag, by, spins = 0, opens }) => {
  await loadClient();
  const { runs = { days: 1 } } = calendar.get(flag)!;
  const { startsAt } = seasonAt(runs, Date.UTC(2027, 2, 1));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'], now: startsAt + hours(9) });
  const player = new Regular();
  player.server.change((one) => void Object.assign(one, { level: 60, coins: 50_000_000 }));
  const visit = await player.logIn();
  await visit.greetings();
  await visit.openMachine();
  const met = await visit.greetings();
  if (by) openBy(visit.session, by);
  met.push(...(await visit.greetings()));
  for (let spin = 0; spin < spins && !met.join().includes(opens); spin++) met.push(...(await visit.spin()).after);
  expect(met.join()).toContain(opens);
  await visit.logOut();
});
