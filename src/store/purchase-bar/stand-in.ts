import { clock } from '../../runtime/clock.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { Bought, hears } from '../../stand-in/events.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { days } from '../../stand-in/time.ts';
import { PurchaseBarServer, PurchaseBarUpdate } from './server.ts';

const pointsPerDollar = 10;
const roundMs = days(14);
const milestones = [
  { points: 250, rewards: [item(SkuId.GEMS, 50)] },
  { points: 600, rewards: [item(SkuId.COINS, 5_000_000)] },
  { points: 1200, rewards: [item(SkuId.GEMS, 300)] },
  { points: 2500, rewards: [item(SkuId.COINS, 40_000_000)] },
].map((milestone) => ({ ...milestone, isTimeLimited: false }));

const keptOf = keeps('purchaseBar', () => ({ round: 0, points: 0 }));
function barOf(player: Player) {
  const [kept, round] = [keptOf(player), Math.floor(clock.now() / roundMs)];
  return kept.round === round ? kept : Object.assign(kept, { round, points: 0 });
}

hears(Bought, (player, { cost, currency }) => {
  if (currency !== 'MONEY') return;
  const bar = barOf(player);
  const before = bar.points;
  bar.points += Math.round(cost * pointsPerDollar);
  for (const { points, rewards } of milestones) if (before < points && points <= bar.points) grant(player, rewards);
  tell(player, PurchaseBarUpdate, { points: bar.points });
});

export const purchaseBarStandIn = standIn(PurchaseBarServer, {
  state: (player) => ({ points: barOf(player).points, endsAt: roundMs - (clock.now() % roundMs), milestones }),
});
