import { cellOf, keyOf } from '../../machine/answer.ts';
import { bringCoins, type Coins, coinsHeld, onWire, raiseCoin } from '../../machine/kit/coin-grab.stand-in.ts';
import { meterOf } from '../../machine/kit/meter.stand-in.ts';
import { averageBet } from '../../machine/stand-in/average-bet.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { type ServerSpin, nextRoute, totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { sectors } from './coin-wheel.ts';
import { coin, scatter } from './machine.ts';
import { seriesToSuper, superFreeSpins } from './series-meter.ts';

const isSuper = ({ state }: ServerSpin) => state.freeSpins.mode === superFreeSpins;
const waiting = keptForBet('nudgingCoins', () => ({ coins: {} as Coins }));
const seriesWon = kept('seriesBets', () => ({ bets: [] as number[] }));

/** The coins of the last spin at this bet come down a row. A scatter that is in their way takes the cell that they left. */
function nudge(spin: ServerSpin): void {
  if (!spin.turnsReels) return;
  const nudged: Coins = {};
  for (const [cell, each] of Object.entries(waiting(spin).coins)) {
    const { reel, line } = cellOf(cell);
    const icons = spin.grid[reel]!;
    if (line + 1 === icons.length) continue;
    if (icons[line + 1] === scatter) icons[0] = scatter;
    icons[line + 1] = coin;
    nudged[keyOf({ reel, line: line + 1 })] = each;
  }
  bringCoins(spin, nudged);
}

/** They stay only as long as the same kind of spin goes on. */
function keepCoins(spin: ServerSpin): void {
  waiting(spin).coins = spin.turnsReels && nextRoute(spin.state) === spin.route ? coinsHeld(spin) : {};
  // Each super series has a bet of its own: what is empty goes, or they would add up.
  const all = waiting.all(spin);
  for (const bet of Object.keys(all).map(Number)) if (Object.keys(all[bet]!.coins).length === 0) delete all[bet];
}

function tellCoins(spin: ServerSpin): void {
  const symbolsIn = ({ coins }: { readonly coins: Coins }) => {
    const symbols = onWire(coins);
    const onReel = (reel: number) => symbols.filter(({ type, position }) => type !== 'jackpot' && cellOf(position).reel === reel);
    return {
      symbolsOnScreenByReel: Object.fromEntries(spin.grid.map((_, reel) => [reel, onReel(reel)])),
      jackpotCoinSymbols: symbols.filter(({ type }) => type === 'jackpot'),
    };
  };
  spin.own['nudgingCoins'] = waiting.told(spin, symbolsIn);
}

/** Whoever wins nine series at the lowest bet does not get the tenth at the highest. */
function playAtAverageBet(spin: ServerSpin): void {
  const { state, own, kind } = spin;
  const won = seriesWon(spin);
  if (kind === 'spin' && spin.freeSpinsWon) won.bets = [...won.bets, state.bet].slice(-seriesToSuper);
  if (!isSuper(spin)) return;
  const value = averageBet(won.bets, state.bet);
  own['averageBet'] = { value: totalBetOf({ ...state, bet: value }) };
  if (kind === 'freeSpin') state.bet = value;
}

function turnWheel(spin: ServerSpin): void {
  const { state, own, random } = spin;
  const hasAllTries = state.respins.left > 0 && state.respins.left === state.respins.total;
  const position = random.pick(Object.entries(coinsHeld(spin)).flatMap(([cell, { jackpot }]) => (jackpot ? [] : cell)));
  if (!hasAllTries || !position) return;
  const sector = random.next(sectors.length);
  raiseCoin(spin, position, sectors[sector]!);
  own['coinWheel'] = { sector, position, prizes: sectors };
}

export const serverRules: ServerRules = {
  features: {
    mysteryRespin: {
      always: nudge,
      tell: tellCoins,
      deals: { nudgingCoins: (spin) => ['P_1_0', 'P_2_1', 'P_4_2'].forEach((cell) => spin.set(cell, coin)) },
    },
    series: {
      always: playAtAverageBet,
      deals: {
        superFreeSpins: (spin) => {
          meterOf('series')(spin).level = seriesToSuper - 1;
          spin.put(scatter, 3);
        },
      },
    },
    coinGrab: { always: keepCoins },
    coinWheel: { always: turnWheel },
  },
};
