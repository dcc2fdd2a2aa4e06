import { gameRoute } from '../../machine/answer.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { game, goldenTicket, ticket, ticketsNeeded } from './ferris-wheel.ts';
import type { Wedge, WedgeType } from './gondolas.ts';
import { m683 } from './machine.ts';

const route = gameRoute(game);
const turns = 3;
/** Once so many gondolas pay twice, the wheel is hung anew after the ride. */
const mostPowered = 5;

const wedge = (type: WedgeType, value = 0): Wedge => ({ type, value });
const wheelConfig = [
  wedge('GRAND'),
  wedge('COINS', 2),
  wedge('COINS', 8),
  wedge('FREE_SPINS', 5),
  wedge('COINS', 3),
  wedge('MINI'),
  wedge('COINS', 10),
  wedge('COINS', 2),
  wedge('MAJOR'),
  wedge('COINS', 5),
  wedge('MINOR'),
  wedge('COINS', 4),
] as const;
const weights: Readonly<Record<string, number>> = { COINS: 10, FREE_SPINS: 6, MINI: 5, MINOR: 1.5, MAJOR: 0.25, GRAND: 0.01 };

const ride = kept('ride', () => ({ turnsLeft: 0, boosters: 0, won: 0, next: -1 }));
/** The gondolas that have paid at this bet, and pay twice from then on. */
const powered = keptForBet('powered', () => ({ items: [] as number[] }));

const wheelOf = (spin: ServerSpin): Wedge[] =>
  wheelConfig.map((each, n) => (powered(spin).items.includes(n) ? { type: 'POWER_UP', value: 2 * each.value } : each));

function board(spin: ServerSpin): void {
  const found = spin.gathered([ticket, goldenTicket], ticketsNeeded);
  if (!found.length) return;
  Object.assign(ride(spin), { turnsLeft: turns, boosters: found.filter((cell) => spin.iconAt(cell) === goldenTicket).length, won: 0 });
  spin.mark('MiniGameTrigger', found);
  spin.give({ bonus: game });
}

function turn(spin: ServerSpin): void {
  const mine = ride(spin);
  const item = mine.next >= 0 ? mine.next : spin.random.weighted(wheelConfig.map(({ type }, n) => [n, weights[type]!]));
  const { type, value } = wheelOf(spin)[item]!;
  const before = spin.won;
  mine.next = -1;
  if (type === 'FREE_SPINS') spin.winFreeSpins(value, 0);
  else if (value) {
    spin.pay(value * (mine.boosters > 0 ? 2 : 1));
    if (type === 'COINS') powered(spin).items.push(item);
  } else spin.give({ jackpot: type.toLowerCase() });
  mine.boosters = Math.max(0, mine.boosters - 1);
  mine.won += spin.won - before;
  mine.turnsLeft--;
  spin.own['wheelIndex'] = item;
  if (mine.turnsLeft > 0) spin.state.bonus = route;
  else if (powered(spin).items.length >= mostPowered) {
    powered(spin).items = [];
    spin.own['needResetWheel'] = true;
  }
}

const rideTo = (type: WedgeType) => (spin: ServerSpin) => {
  spin.put(ticket, ticketsNeeded);
  ride(spin).next = wheelConfig.findIndex((each) => each.type === type);
};

export const serverRules: ServerRules = {
  icons: { [ticket]: 0.8 * shareFor(ticketsNeeded, m683), [goldenTicket]: 0.2 * shareFor(ticketsNeeded, m683) },
  features: {
    ferrisWheel: {
      always: board,
      tell: (spin) => {
        if (spin.state.bonus !== route && spin.route !== route) return;
        const { turnsLeft, boosters, won } = ride(spin);
        Object.assign(spin.own, {
          wheelConfig: { ...wheelConfig },
          wheel: { ...wheelOf(spin) },
          spinsLeft: turnsLeft,
          wheelBoosters: Array.from({ length: boosters }, () => 'DOUBLE'),
          wheelAccumulatedWin: { value: won },
        });
      },
      routes: { [route]: turn },
      deals: {
        ferrisWheel: (spin) => spin.put(ticket, ticketsNeeded),
        goldenTickets: (spin) => spin.put(goldenTicket, ticketsNeeded),
        grandGondola: rideTo('GRAND'),
        freeSpinsGondola: rideTo('FREE_SPINS'),
        wheelReset: (spin) => {
          powered(spin).items = [1, 2, 4, 6, 7, 9];
          spin.put(ticket, ticketsNeeded);
        },
      },
    },
  },
};
