import { setTimeout as sleep } from 'node:timers/promises';
import { BlankScreen } from '../../src/machine/blank-screen.ts';
import { startGame } from '../../src/machine/request.ts';
import { machineServer } from '../../src/machine/sender.ts';
import { Slot } from '../../src/machine/slot.ts';
import { loadMachine } from '../../src/machines/load.ts';
import { IGameSession } from '../../src/net/session.ts';
import { newId } from '../../src/runtime/base/bytes.ts';
import type { Host } from '../../src/runtime/host.ts';
import { sum } from '../../src/runtime/numbers.ts';
import { int } from '../../src/runtime/record.ts';
import { message } from '../../src/runtime/server.ts';
import { wallet } from '../../src/runtime/wallet.ts';
import { economy } from '../../src/stand-in/economy.ts';
import { hours } from '../../src/stand-in/time.ts';
import { openBets } from '../../src/store/bets/api.ts';
import { AllowanceServer, allowanceStandIn } from './allowance.ts';
import { steer } from './control.ts';
import { Errands, errandsStandIn } from './errands.ts';
import { playHeadless } from './headless.ts';
import { startServer } from './web.ts';

const Greeting = message('test.greeting', { number: int });

/** What a bad network does to the requests of all machines and features. */
const troubles = [
  { drop: true, chance: 0.05 },
  { double: true, chance: 0.05 },
  { delay: 300, chance: 0.1 },
  { status: 502, chance: 0.05 },
];
const always = 1e9;
const machinePath = 'main_server_path/7/';

export interface Play {
  readonly spins: number;
  /** What does not add up, a line each. */
  readonly wrong: readonly string[];
}

/** So many guests play at once, on a network where answers come late, twice or never, and connections break. */
export async function playGuests(count: number, ms: number, file?: string): Promise<Play> {
  const server = await startServer({ control: true, file, routes: Object.values({ ...errandsStandIn, ...allowanceStandIn }) });
  return playAt(server.address, count, ms).finally(() => server.close());
}

async function playAt(address: string, count: number, ms: number): Promise<Play> {
  const control = steer(address);
  const guests = await Promise.all(Array.from({ length: count }, () => playHeadless(address, newId())));
  const ids = guests.map((guest) => Number(guest.get(IGameSession).userId));
  for (const path of [machinePath, 'allowance', 'errands', 'infrastructure_server_path', 'ips_server_path', 'user_bonuses', 'time_bonuses'])
    for (const trouble of troubles) await control.trouble({ path, times: always, ...trouble });

  const end = Date.now() + ms;
  const heard = guests.map((guest) => {
    const numbers: number[] = [];
    guest.on(Greeting, ({ number }) => void numbers.push(number));
    return numbers;
  });
  const playing = Promise.all(guests.map((guest) => playMachine(guest, end)));
  const errands = guests.map((guest, i) => new Errands(guest, ids[i]!));
  const running = Promise.all(
    errands.map(async (own, i) => {
      for (; Date.now() < end; await sleep(200)) await own.run(errands[(i + 1) % count]!);
    }),
  );
  let greetings = 0;
  while (Date.now() < end) {
    greetings++;
    for (const id of ids) await control.push(id, 'test.greeting', { number: greetings }, true);
    if (greetings % 3 === 0) await control.cut();
    if (greetings % 4 === 0) await control.skip(hours(3)); // the timed bonus is ready again
    await control.revoke(ids[greetings % count]!);
    await sleep(ms / 10);
  }
  const [spins] = await Promise.all([playing, running]);
  await control.calm();
  await Promise.all(errands.map((own) => own.collect()));

  const wrong = await Promise.all(guests.map((guest, i) => check(guest, errands[i]!, heard[i]!, greetings, control)));
  for (const guest of guests) guest.end();
  return { spins: sum(spins), wrong: wrong.flat() };
}

/** Spins, at least once, and takes the allowance until the time is up, ten times as fast as a player would. */
async function playMachine(guest: Host, end: number): Promise<number> {
  const server = machineServer(guest);
  const ask = startGame();
  let first: unknown;
  while (!first) first = await server(7, ask).catch(() => undefined);
  const slot = new Slot({
    machine: await loadMachine(7),
    server,
    screen: new BlankScreen(),
    host: guest,
    smartBet: await openBets(guest, 7),
    first,
  });
  let spins = 0;
  const isOver = () => Date.now() > end && spins > 0; // on a busy computer the time may be up before the machine is there
  for (; !isOver() || !slot.idle; await sleep(20)) {
    slot.tick(200);
    if (!slot.idle || isOver()) continue;
    slot.press();
    if (++spins % 5 === 0) guest.ask(AllowanceServer.take).catch(() => {}); // the coins come with the next answer
  }
  return spins;
}

async function check(
  guest: Host,
  { id, expected }: Errands,
  heard: readonly number[],
  greetings: number,
  control: ReturnType<typeof steer>,
) {
  await guest.ask(AllowanceServer.state);
  const { balance } = guest.get(wallet).status;
  const [status, journal] = [await control.status(id), await control.journal(id)];
  const written = journal.reduce<number>((sum, { coins }) => sum + coins, economy.coins);
  const spins = journal.flatMap(({ id }) => id ?? []);
  const inventory = await control.inventory(id);
  const booked = (sku: string, entries = journal) => sum(entries.map(({ items }) => items?.[sku] ?? 0));
  /** Spins bring items, too, such as the gems of a level's mission. The errands know nothing of them. */
  const spun = journal.filter(({ what }) => what.startsWith(machinePath));
  for (let patience = 400; heard.length < greetings && patience > 0; patience--) await sleep(100);
  return [
    balance !== status.balance && `Player ${id} sees ${balance} coins, the server ${status.balance}.`,
    written !== status.balance && `The journal of player ${id} leads to ${written} coins, not to ${status.balance}.`,
    ...Object.entries(expected).map(([sku, errands]) => {
      const amount = errands + booked(sku, spun);
      return (
        ((inventory[sku] ?? 0) !== amount || booked(sku) !== amount) &&
        `Player ${id} counts ${amount} of SKU ${sku}, their inventory ${inventory[sku]}, their journal ${booked(sku)}.`
      );
    }),
    new Set(spins).size < spins.length && `Player ${id} was served twice for one request.`,
    heard.join() !== Array.from({ length: greetings }, (_, i) => i + 1).join() &&
      `Player ${id} heard ${heard.join()} of ${greetings} greetings.`,
  ].filter((line) => line !== false);
}
