import { clock } from '../../../../runtime/clock.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { usualBet } from '../../../../stand-in/economy.ts';
import { isOn } from '../../../../stand-in/flags.ts';
import { bundle, bundleOf, grant, item } from '../../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../../stand-in/player.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { days } from '../../../../stand-in/time.ts';
import { type Momentum, MomentumServer } from './server.ts';

const treats = [1, 2, 3, 5, 8, 12, 30].map((bets, i) =>
  bundle(`treat_day_${i + 1}`, (player) => [item(SkuId.COINS, bets * usualBet(player)), ...(i % 2 ? [item(SkuId.GEMS, 2 * i)] : [])]),
);
const periods = treats.map((id, i) => ({ index: i + 1, prize: { bundle: id } }));

export const streakOf = keeps('treatStreak', () => ({ streak: 0, lastDay: 0 }));
const today = () => Math.floor(clock.now() / days(1));

function momentumOf(player: Player): Momentum | undefined {
  if (!isOn(player, 'xTreat')) return undefined;
  const own = streakOf(player);
  const canCollect = own.lastDay < today();
  // A day was missed, or the week is full: it begins anew.
  if (canCollect && (own.lastDay < today() - 1 || own.streak >= treats.length)) own.streak = 0;
  return {
    streak: own.streak,
    canCollect,
    expiration: days(1) - (clock.now() % days(1)),
    treatPeriods: periods,
    resetProgressionState: undefined,
  };
}

export const momentumStandIn = standIn(MomentumServer, {
  state: momentumOf,
  collect(player) {
    const now = momentumOf(player);
    if (!now?.canCollect) return { state: now, rewards: [] };
    Object.assign(streakOf(player), { streak: now.streak + 1, lastDay: today() });
    return { state: momentumOf(player), rewards: grant(player, bundleOf(player, treats[now.streak]!)!) };
  },
});
