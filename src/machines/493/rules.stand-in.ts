import { BonusGamePlayed, playOut, stateAt } from '../../bonus/games.stand-in.ts';
import { tableOf, wheels } from '../../bonus/games/signposts/stand-in.ts';
import { keyIn } from '../../bonus/progress-map/keys.ts';
import { fillHike, prizeAt } from '../../bonus/progress-map/pinecrest.rules.stand-in.ts';
import { itemCount, MAP_SUPER_COIN_GRAB_PRIZE_INDEX, superCoinGrabType, wheelItems } from '../../bonus/progress-map/pinecrest.ts';
import { keyOf } from '../../machine/answer.ts';
import { isQuestEdition } from '../../machine/editions.ts';
import { beginRespinsWith, bringCoins, type Coins, tellCoinsByIcon } from '../../machine/kit/coin-grab.stand-in.ts';
import { meterOf } from '../../machine/kit/meter.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { MachineState, ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { current } from '../../stand-in/current-transaction.ts';
import { hears } from '../../stand-in/events.ts';
import { cashIcons, coin, compass, independentReels, jackpotIcons } from './icons.ts';
import { m493 } from './machine.ts';
import { mapKey } from './map-bonus.ts';

const [needed, tries] = [6, 3];
/** Of the coins with which the map lets a coin grab begin, by number: one in each corner, and so on. */
const layouts: readonly (readonly (readonly [reel: number, line: number])[])[] = [
  [[0, 0], [4, 0], [0, 2], [4, 2], [2, 1], [2, 0]],
  [[0, 1], [1, 1], [2, 1], [3, 1], [4, 1], [2, 0]],
  [[0, 0], [1, 1], [2, 2], [3, 1], [4, 0], [2, 0]],
]; // prettier-ignore

/** `layout`: 0 for coin grabs that the reels have brought. `last`: the one before, since they take turns. */
const grab = kept('summit coins', () => ({ layout: 0, last: 0, prize: 0 }));
const tunedHike = kept('tuned hike', () => ({ item: 0 }));

/** The prize of the map's table lies in these cells, in parts that are as equal as tenths of a bet can be. */
function coinsOf(layout: number, bets: number, field?: number): Coins {
  const cells = layouts[layout - 1]!.map(([reel, line]) => keyOf({ ...(field !== undefined && { field }), reel, line }));
  const part = Math.floor((10 * bets) / cells.length) / 10;
  const rest = Number((bets - part * (cells.length - 1)).toFixed(3));
  return Object.fromEntries(cells.map((cell, i) => [cell, { bets: i === 0 ? rest : part, icon: coin }]));
}
const nextLayout = ({ last }: { last: number }) => (last % layouts.length) + 1;

function beginSuperCoinGrab(state: MachineState, bets: number): void {
  const mine = grab({ state });
  const layout = nextLayout(mine);
  Object.assign(mine, { layout, last: layout, prize: Math.round(bets * state.bet) });
  beginRespinsWith(state, coinsOf(layout, bets, independentReels), { tries, field: independentReels, route: 'reSpin' });
}

const forced = new WeakSet<ServerSpin>();

hears(BonusGamePlayed, (player, { type, machine }) => {
  const state = stateAt(player, machine);
  if (type !== superCoinGrabType || !state) return;
  beginSuperCoinGrab(state, tableOf(player, machine) / state.bet);
});

export const serverRules: ServerRules = {
  opening: { cashIconReelInfos: [{ iconId: coin, multipliers: [1] }] },
  icons: { [coin]: shareFor(needed, m493), ...Object.fromEntries(cashIcons.filter((icon) => icon !== coin).map((icon) => [icon, 0])) },
  bonusGames: wheels,
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    respinIndicator: {
      always: (spin) => {
        tellCoinsByIcon(spin, { bets: { [coin]: 1 }, jackpots: jackpotIcons });
        const mine = grab(spin);
        if (spin.kind === 'spin') Object.assign(mine, { layout: forced.has(spin) ? nextLayout(mine) : 0, prize: 0 });
        mine.last = mine.layout || mine.last;
      },
      tell: (spin) => {
        const { layout, prize } = grab(spin);
        const { left: CURRENT, total: TOTAL } = spin.state.respins;
        if (layout === 0 || (spin.kind !== 'respin' && CURRENT === 0)) return;
        const won = prize > 0 && { EXTERNAL_GAME_COMBINATIONWINAMOUNT: prize };
        spin.states.push(
          { featureType: 'FEATURE_MODE', featureId: 0, values: { SCGLayoutId: layout } },
          { featureType: 'RESPIN', featureId: 0, values: { TOTAL, CURRENT, ...won } },
        );
      },
    },
    hike: {
      deals: {
        /** Tuning has nobody who could hike, so there the games on the way pay at once. */
        signpost: (spin) => {
          const { player, edition, state, random } = spin;
          if (current.transaction) return fillHike(player, keyIn(isQuestEdition(edition), mapKey), state.bet, edition);
          const mine = tunedHike(spin);
          mine.item = (mine.item % (itemCount - 1)) + 1;
          const wheel = wheels[wheelItems.indexOf(mine.item)];
          if (wheel) spin.pay(playOut(wheel, random).bets ?? 0);
          if (MAP_SUPER_COIN_GRAB_PRIZE_INDEX.has(mine.item)) beginSuperCoinGrab(state, prizeAt(mine.item));
        },
        fullHike: (spin) => {
          meterOf('hike')(spin).level = 18;
          spin.grid[1]![0] = spin.grid[3]![2] = compass;
        },
        superCoinGrab: (spin) => {
          if (spin.kind !== 'spin') return;
          forced.add(spin);
          bringCoins(spin, coinsOf(nextLayout(grab(spin)), prizeAt(4)));
        },
      },
    },
  },
};
