/** The server's side of the shop at the end of the pass, where further points are worth something, too. */

import { sum } from '../../../../runtime/numbers.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { hears, LoggedIn } from '../../../../stand-in/events.ts';
import { isOn } from '../../../../stand-in/flags.ts';
import { bundle, bundleOf, coinsWorthBets, grant, item } from '../../../../stand-in/inventory.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { refuse } from '../../../../stand-in/refusal.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { type Season, seasonal } from '../../../../stand-in/time.ts';
import { holdBonus } from '../../../../store/user-bonuses/stand-in.ts';
import { dashes, passDays } from '../pass/stand-in.ts';
import { DashMarketServer, type Market } from './server.ts';

const [lastMilestone, pointsForToken] = [900, 20];
const shelves = [
  { id: 1, cost: 1, bundleId: bundle('dash_market_1', [item(SkuId.GEMS, 10)]) },
  { id: 2, cost: 2, bundleId: bundle('dash_market_2', (player) => [coinsWorthBets(player, 40)]) },
  { id: 3, cost: 3, bundleId: bundle('dash_market_3', [item(SkuId.GEMS, 35)]) },
  { id: 4, cost: 5, bundleId: bundle('dash_market_4', (player) => [coinsWorthBets(player, 120)]) },
  { id: 5, cost: 8, bundleId: bundle('dash_market_5', [item(SkuId.GEMS, 110)]) },
  { id: 6, cost: 12, bundleId: bundle('dash_market_6', (player) => [coinsWorthBets(player, 350)]) },
];
const tokensLeft = (points: number, sold: readonly number[]): number =>
  Math.max(0, Math.floor((points - lastMilestone) / pointsForToken)) - sum(shelves.map(({ id, cost }) => (sold.includes(id) ? cost : 0)));
const boughtIn = seasonal('dashMarket', { days: passDays }, () => ({ sold: [] as number[] }), keepTheRest);
/** What the points could still have bought waits in the inbox, the dearest first. */
function keepTheRest(player: Player, { sold, season }: { readonly sold: readonly number[]; readonly season: Season }): void {
  let tokens = tokensLeft(dashes.pointsIn(player, season.id), sold);
  for (const { id, cost, bundleId } of shelves.toReversed()) {
    if (sold.includes(id) || cost > tokens) continue;
    tokens -= cost;
    holdBonus(player, 'PROMOTION', bundleId);
  }
}
// Also for who never looks at the market.
hears(LoggedIn, (player) => void (isOn(player, 'dashes') && boughtIn(player)));

function marketOf(player: Player): Market | undefined {
  if (!isOn(player, 'dashes')) return undefined;
  const [{ points, season }, { sold }] = [dashes.mine(player), boughtIn(player)];
  return {
    isOpen: points >= lastMilestone,
    tokens: tokensLeft(points, sold),
    shelves: shelves.map((shelf) => ({ ...shelf, isSold: sold.includes(shelf.id) })),
    animationId: `season-${season.id}`,
  };
}

export const dashMarketStandIn = standIn(DashMarketServer, {
  market: marketOf,
  trade(player, { id }) {
    const market = marketOf(player);
    const shelf = market?.shelves.find((one) => one.id === id);
    if (!market?.isOpen || !shelf || shelf.isSold || shelf.cost > market.tokens) refuse(409, `The dash market cannot sell ${id}.`);
    boughtIn(player).sold.push(id);
    return { market: marketOf(player), rewards: grant(player, bundleOf(player, shelf.bundleId)!) };
  },
});
