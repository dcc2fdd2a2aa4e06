import { type Coins, coinsHeld, onWire, playOnBoards } from '../../machine/kit/coin-grab.stand-in.ts';
import { movedTo } from '../../machine/kit/coins.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { coinsNeeded, joey, m595 } from './machine.ts';
import { boomerang, pouch, respinField, respins, superFreeSpins, wild } from './pouches.ts';

const [scatter, coin] = [1, 14];
const coinChance = 0.1; // for each cell of a respin that has no wild
const values: readonly (readonly [bets: number, weight: number])[] = [
  [1, 6],
  [2, 3],
  [3, 1.5],
  [5, 0.5],
];
/** More would be wild all the time. */
const mostFrames = 6;

const bush = keptForBet('bush', () => ({ cells: [] as string[] }));
const thrown = kept('thrown', () => ({ isOpen: false, coinsAreSure: false }));

/** Whoever has no pouch yet gets one, or the boomerang would come back with nothing. */
function throwBoomerang(spin: ServerSpin): void {
  const mine = bush(spin);
  if (!mine.cells.length) mine.cells = [spin.random.pick(spin.cells.slice(3))!];
  spin.state.respins = { left: respins, total: respins, route: 'reSpin' };
  thrown(spin).isOpen = true;
}

function hop(spin: ServerSpin): void {
  const mine = bush(spin);
  if (spin.kind === 'spin') {
    if (thrown(spin).isOpen) mine.cells = [];
    thrown(spin).isOpen = false;
    const fresh = spin.find(pouch).filter((cell) => !mine.cells.includes(cell));
    mine.cells = [...mine.cells, ...fresh].slice(-mostFrames);
    if (spin.find(boomerang).length && !spin.state.bonus && !spin.state.freeSpins.left) throwBoomerang(spin);
  }
  const joeys = spin.gathered(joey, 3);
  if (joeys.length && !spin.state.respins.left) {
    spin.mark('MiniGameTrigger', joeys);
    spin.give({ bonus: 'superFreeSpins' });
  }
  if (spin.kind === 'freeSpin' && spin.state.freeSpins.mode === superFreeSpins) for (const cell of mine.cells) spin.set(cell, wild);
}

/** Wilds from the pouches stand on every respin. Coins that land around them in the last one may start the coin grab. */
function respin(spin: ServerSpin): void {
  const open = bush(spin).cells.map((cell) => movedTo(respinField, cell));
  for (const cell of open) spin.set(cell, wild);
  for (const icon of [scatter, joey]) spin.atMostTwo(icon);
  const mine = thrown(spin);
  const free = spin.cells.filter((cell) => !open.includes(cell));
  const isLast = !spin.state.respins.left;
  const landing = mine.coinsAreSure && isLast ? free.slice(0, coinsNeeded) : free.filter(() => spin.random.chance(coinChance));
  const found = isLast ? landing : landing.slice(0, coinsNeeded - 1);
  for (const cell of found) spin.set(cell, coin);
  const coins: Coins = Object.fromEntries(found.map((cell) => [cell, { bets: spin.random.weighted(values), icon: coin }]));
  spin.values = onWire(coins);
  if (found.length < coinsNeeded) return;
  mine.coinsAreSure = false;
  Object.assign(coinsHeld(spin), coins);
  spin.mark('CoinGrabTrigger', found);
  spin.state.respins = { left: respins, total: respins, route: 'coinGrab' };
  playOnBoards(spin, [respinField]);
}

export const serverRules: ServerRules = {
  icons: { [pouch]: 0.012, [boomerang]: 0.0014, [joey]: 0.7 * shareFor(3, m595) },
  features: {
    // Listed after the coin grab, which knows of no coins that land in other respins.
    pouches: {
      always: (spin) => (spin.route === 'reSpin' ? respin(spin) : hop(spin)),
      tell: (spin) => void (spin.own['persistentState'] = bush.told(spin, ({ cells }) => cells)),
      deals: {
        pouch: (spin) => spin.put(pouch, 2),
        boomerang: (spin) => {
          bush(spin).cells = ['P_1_0', 'P_2_1', 'P_3_2'];
          thrown(spin).isOpen = false;
          spin.grid[4]![1] = boomerang;
        },
        respinCoins: (spin) => {
          thrown(spin).coinsAreSure = true;
          spin.grid[4]![1] = boomerang;
        },
        joeys: (spin) => spin.put(joey, 3),
      },
    },
  },
};
