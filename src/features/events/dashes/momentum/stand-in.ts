import { isOn } from '../../../../stand-in/flags.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { dayEndsIn } from '../../../../stand-in/time.ts';
import { claimTreat, streakNow, treats } from '../../treat/stand-in.ts';
import { type Momentum, MomentumServer } from './server.ts';

export { streakOf } from '../../treat/stand-in.ts';

const periods = treats.map((id, i) => ({ index: i + 1, prize: { bundle: id } }));

function momentumOf(player: Player): Momentum | undefined {
  if (!isOn(player, 'xTreat')) return undefined;
  const { streak, status } = streakNow(player);
  return {
    streak,
    canCollect: status === 'RUNNING',
    expiration: dayEndsIn(),
    treatPeriods: periods,
    resetProgressionState: status === 'LOST' ? { postResetPeriods: periods } : undefined,
  };
}

export const momentumStandIn = standIn(MomentumServer, {
  state: momentumOf,
  collect(player) {
    const rewards = isOn(player, 'xTreat') ? claimTreat(player) : [];
    return { state: momentumOf(player), rewards };
  },
});
