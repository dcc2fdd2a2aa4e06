import { type Coins, coinsHeld, onWire } from '../../machine/kit/coin-grab.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { rangeWithout, sum } from '../../runtime/numbers.ts';
import { bonusField, bonusRoute, coin, emptyIcon, middleCell } from './relic.ts';

const [digs, richIcons, tries] = [0.2, 5, 3];
/** So many reels that are dug out at once win a jackpot, too. */
const jackpotFor: Readonly<Record<number, string>> = { 3: 'mini', 4: 'minor', 5: 'major' };
/** A coin grab that ends with so many coins finds the relic. */
const coinsToRelic = 9;
/** Of the coins round it, in bets. */
const values = [1, 2, 3, 5];

const sticky = kept('sticky reels', () => ({ reels: [] as number[], isPromised: false }));
const found = kept('relic', () => ({ position: '', left: 0, bets: {} as Record<string, number> }));

function dig(spin: ServerSpin): void {
  const mine = sticky(spin);
  const { paying, wild } = spin.rulebook;
  const covered = rangeWithout(spin.grid.length, mine.reels);
  if (covered.length > 0 && (mine.isPromised || spin.random.chance(digs))) {
    mine.reels.push(spin.random.pick(covered)!);
    const jackpot = jackpotFor[mine.reels.length];
    if (jackpot) spin.give({ jackpot });
  }
  const rich = paying.slice(0, richIcons);
  for (const reel of mine.reels) spin.grid[reel] = spin.grid[reel]!.map(() => spin.random.pick(reel > 0 ? [...rich, wild] : rich)!);
}

/** The cells round it turn until so many spins have brought no coin. */
function playRelic(spin: ServerSpin): void {
  const { state, random } = spin;
  const mine = found(spin);
  state.respins.left = 0;
  const free = spin.cells.filter((cell) => cell !== middleCell && !(cell in mine.bets));
  const fresh = free.filter(() => random.chance(0.13));
  for (const cell of fresh) mine.bets[cell] = random.weighted(values.map((bets) => [bets, 1 / bets]));
  for (const cell of spin.cells) spin.set(cell, cell in mine.bets ? coin : emptyIcon);
  mine.left = fresh.length === free.length ? 0 : fresh.length > 0 ? tries : mine.left - 1;
  if (mine.left > 0) return;
  delete state.bonus;
  spin.pay(total(mine.bets));
}
const total = (bets: Readonly<Record<string, number>>) => sum(Object.values(bets));

export const serverRules: ServerRules = {
  features: {
    dugOutReels: {
      always: (spin) => {
        if (spin.kind === 'spin') sticky(spin).reels = [];
        if (spin.kind === 'freeSpin') dig(spin);
      },
      afterWins: (spin) => {
        const mine = sticky(spin);
        if (!spin.state.freeSpins.left) mine.isPromised = false;
        else if (!mine.reels.length) mine.reels = [spin.random.next(spin.fields[0]!.length)];
      },
      tell: (spin) => void (spin.own['stickyReels'] = sticky(spin).reels),
      deals: {
        allReels: (spin) => {
          spin.put(1, 3);
          sticky(spin).isPromised = true;
        },
      },
    },
    relic: {
      always: (spin) => {
        const { state, random } = spin;
        if (spin.route !== 'coinGrab' || state.respins.left > 0) return;
        const coins = coinsHeld(spin);
        const free = spin.cells.filter((cell) => !(cell in coins));
        if (free.length === 0 || Object.keys(coins).length < coinsToRelic) return;
        Object.assign(found(spin), { position: random.pick(free), left: tries, bets: {} });
        state.bonus = bonusRoute;
      },
      plays: (next, state) => (next === 'respin' && state.bonus === bonusRoute ? [bonusField] : undefined),
      tell: (spin) => {
        const { position, left, bets } = found(spin);
        if (spin.route !== bonusRoute && spin.state.bonus !== bonusRoute) return;
        const inCoins = (amount: number) => Math.round(amount * spin.state.bet);
        const isOver = spin.state.bonus !== bonusRoute;
        const coins: Coins = { ...coinsHeld(spin), ...(isOver && total(bets) > 0 && { [position]: { bets: total(bets) } }) };
        if (spin.route !== 'coinGrab') spin.own['iconValues'] = onWire(coins); // of a field that has not turned
        spin.own['relic'] = {
          position,
          left,
          reward: isOver ? inCoins(total(bets)) : 0,
          coins: Object.fromEntries(Object.entries(bets).map(([cell, amount]) => [cell, inCoins(amount)])),
        };
      },
      deals: {
        relic: (spin) => {
          for (const cell of spin.random.sample(spin.cells, coinsToRelic)) spin.set(cell, coin);
        },
      },
      routes: { [bonusRoute]: playRelic },
    },
  },
};
