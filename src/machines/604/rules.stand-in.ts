import { buyRoute } from '../../machine/answer.ts';
import { coinsHeld, onWire, playOnBoards } from '../../machine/kit/coin-grab.stand-in.ts';
import { movedTo } from '../../machine/kit/coins.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { board, chip } from './board.ts';
import { keyIcon, keysNeeded } from './keys.ts';
import { m604 } from './machine.ts';
import { type Cargo, cargoIcons, cargos, scatterIcons, scattersNeeded } from './train.ts';

/** Every train begins with these, and no wagon holds more than so much. So many symbols raise it by one. */
const first = { chipValue: 1, multiplier: 2, booster: 1, respin: 1 } as const satisfies Record<Cargo, number>;
const most = { chipValue: 3, multiplier: 4, booster: 4, respin: 2 } as const satisfies Record<Cargo, number>;
const forOneMore = 12;
const [tries, firstChips] = [3, 4];
const [keyChance, heistBets] = [0.08, 15];

type Loads = Readonly<Record<Cargo, number>>;
const empty: Loads = { chipValue: 0, multiplier: 0, booster: 0, respin: 0 };
const train = keptForBet('train', () => ({
  /** Symbols that have been loaded. */
  loads: { ...empty } as Record<Cargo, number>,
  /** Of the train that has been stopped. */
  combination: {} as Partial<Record<Cargo, number>>,
  /** Chips that the wagons have made worth more. */
  raised: [] as readonly string[],
  /** Those that have just landed on the board. */
  landed: [] as readonly string[],
  hasMissed: false,
}));
const safe = keptForBet('safe', () => ({ keys: 0, prize: 0, isKeySure: false }));

const valueIn = (loads: Loads, cargo: Cargo): number => Math.min(most[cargo], first[cargo] + Math.floor(loads[cargo] / forOneMore));
/** What is in the wagons, and how much of the way to one more they are. */
const trainData = ({ loads }: { readonly loads: Loads }) =>
  Object.fromEntries(
    cargos.map((cargo, i) => {
      const value = valueIn(loads, cargo);
      return [cargo, { carriageId: i + 1, value, load: value < most[cargo] ? (loads[cargo] % forOneMore) / forOneMore : 1 }];
    }),
  );

function raiseChips(spin: ServerSpin): number {
  const mine = train(spin);
  const coins = coinsHeld(spin);
  const { chipValue = 1, multiplier = 1 } = mine.combination;
  let gained = 0;
  for (const [cell, coin] of Object.entries(coins)) {
    if (mine.raised.includes(cell) || coin.jackpot || coin.extra) continue;
    const bets = Math.max(coin.bets, chipValue) * multiplier;
    gained += bets - coin.bets;
    coin.bets = bets;
  }
  mine.raised = Object.keys(coins);
  return gained;
}

/** Its wagons are emptied, and their chips lie on the reels until the board opens. A mystery box brings a train of its own, as its price says. */
function stopTrain(spin: ServerSpin, scatters: readonly string[]): void {
  const mine = train(spin);
  const coupled = cargos.filter((cargo) => cargo === 'chipValue' || spin.find(cargoIcons[cargo]).length > 0);
  const isBought = spin.route === buyRoute;
  mine.combination = Object.fromEntries(coupled.map((cargo) => [cargo, valueIn(isBought ? empty : mine.loads, cargo)]));
  if (!isBought) for (const cargo of coupled) mine.loads[cargo] = 0;

  const coins = coinsHeld(spin);
  const missing = firstChips + (mine.combination.booster ?? 0) - Object.keys(coins).length;
  for (const cell of spin.random.sample(spin.find(...spin.rulebook.paying), Math.max(0, missing))) {
    coins[cell] = {
      bets: spin.random.weighted([
        [1, 5],
        [2, 3],
        [3, 1],
      ]),
      icon: chip,
    };
    spin.set(cell, chip);
  }
  mine.raised = [];
  raiseChips(spin);
  mine.raised = Object.keys(coins).map((cell) => movedTo(board, cell));
  const total = tries + (mine.combination.respin ?? 0);
  spin.state.respins = { left: total, total, route: 'coinGrab' };
  playOnBoards(spin, [board]);
  if (scatters.length) spin.mark('CoinGrabTrigger', scatters);
}

/** A new chip may turn out to be a key, unless it is the last one. */
function findKey(spin: ServerSpin): void {
  const mine = safe(spin);
  const coins = coinsHeld(spin);
  const fresh = Object.keys(coins).find((cell) => !train(spin).raised.includes(cell) && !coins[cell]!.jackpot);
  const cell = fresh ?? (mine.isKeySure ? spin.cells.find((each) => !(each in coins)) : undefined);
  if (!spin.state.respins.left || !cell || !(mine.isKeySure || spin.random.chance(keyChance))) return;
  mine.isKeySure = false;
  coins[cell] = { bets: 0, extra: 'key', icon: keyIcon };
  spin.set(cell, keyIcon);
  mine.keys++;
  if (mine.keys < keysNeeded) return;
  const before = spin.won;
  spin.pay(heistBets);
  mine.prize = spin.won - before;
}

const put = (spin: ServerSpin, icons: readonly number[]) => icons.forEach((icon, reel) => (spin.grid[2 * reel]![1] = icon));
const share = shareFor(scattersNeeded, m604) / scatterIcons.length;

export const serverRules: ServerRules = {
  icons: { ...Object.fromEntries(scatterIcons.map((icon) => [icon, share])), [cargoIcons.chipValue]: 0.01, [chip]: 0.03 },
  features: {
    cargo: {
      always: (spin) => {
        const mine = train(spin);
        mine.landed = [];
        if (safe(spin).keys === keysNeeded) Object.assign(safe(spin), { keys: 0, prize: 0 }); // emptied by the last answer
        if (spin.kind === 'respin') {
          findKey(spin);
          mine.landed = Object.keys(coinsHeld(spin)).filter((cell) => !mine.raised.includes(cell));
          const gained = raiseChips(spin);
          if (!spin.state.respins.left) spin.pay(gained); // what they were worth before, the coin grab has paid
          spin.values = onWire(coinsHeld(spin));
        } else if (spin.kind === 'spin') {
          for (const cargo of cargos) mine.loads[cargo] += spin.find(cargoIcons[cargo]).length;
          const scatters = spin.find(...scatterIcons);
          mine.hasMissed = scatters.length === scattersNeeded - 1;
          mine.combination = {};
          if (scatters.length >= scattersNeeded || spin.state.respins.left) stopTrain(spin, scatters);
          spin.values = onWire(coinsHeld(spin));
        }
      },
      tell: (spin) => {
        const { combination, hasMissed, landed } = train(spin);
        train.tell(spin, (each) => ({ trainData: trainData(each) }));
        Object.assign(spin.own, {
          featureCombination: combination,
          boxData: trainData({ loads: empty }),
          newStickyIcons: { positions: landed },
          purchaseItems: hasMissed ? [{ feature: 'mysteryBox' }] : [],
        });
      },
      deals: { train: (spin) => put(spin, scatterIcons), missedTrain: (spin) => put(spin, scatterIcons.slice(1)) },
    },
    keys: {
      tell: (spin) => safe.tell(spin, ({ keys, prize }) => ({ keySize: keys, heistPrize: prize })),
      deals: {
        lastKey: (spin) => {
          Object.assign(safe(spin), { keys: keysNeeded - 1, isKeySure: true });
          put(spin, scatterIcons);
        },
      },
    },
  },
};
