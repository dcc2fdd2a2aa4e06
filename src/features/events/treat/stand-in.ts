/** The server's side: one treat a day, and a streak that a missed day breaks. The daily dashes show the same one. */

import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, LoggedIn } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { bundle, bundleOf, coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { dayEndsIn, dayNumber } from '../../../stand-in/time.ts';
import { dailyTreat, TreatNotification, type XTreatMomentumStatus } from './api.ts';
import { TreatServer } from './server.ts';

export const treats = [1, 2, 3, 5, 8, 12, 30].map((bets, i) =>
  bundle(`treat_day_${i + 1}`, (player) => [
    coinsWorthBets(player, bets),
    ...(i % 2 ? [item(SkuId.GEMS, 2 * i)] : []),
    ...(i === 6 ? [item(SkuId.GEMS, 20), item(SkuId.GLIM_CLUB_POINTS, 50)] : []),
  ]),
);

interface Streak {
  streak: number;
  lastDay: number;
  /** On that day the player has paid to go on. It holds for the next one, too, however late that was. */
  paidOn?: number;
}
export const streakOf = keeps('treatStreak', (): Streak => ({ streak: 0, lastDay: 0 }));

/** A full week begins anew by itself. */
export function streakNow(player: Player): { readonly streak: number; readonly status: Exclude<XTreatMomentumStatus, 'UNKNOWN'> } {
  const own = streakOf(player);
  if (own.lastDay < dayNumber() && own.streak >= treats.length) own.streak = 0;
  const isMissed = own.streak > 0 && Math.max(own.lastDay, own.paidOn ?? 0) < dayNumber() - 1;
  return { streak: own.streak, status: isMissed ? 'LOST' : own.lastDay < dayNumber() ? 'RUNNING' : 'CLAIMED_TODAY' };
}

export function claimTreat(player: Player): readonly Item[] {
  const { streak, status } = streakNow(player);
  if (status !== 'RUNNING') return [];
  Object.assign(streakOf(player), { streak: streak + 1, lastDay: dayNumber() });
  tell(player, TreatNotification, { treatType: dailyTreat, kind: 'TAKEN' }, { confirm: false });
  return grant(player, bundleOf(player, treats[streak]!)!);
}

/** The longer the streak, the more it is worth. */
sells(
  'X_TREAT_STREAK',
  (player) => {
    const { streak, status } = streakNow(player);
    return isOn(player, 'xTreat') && status === 'LOST'
      ? [{ cost: 5 + 5 * streak, currency: 'GEMS', items: [coinsWorthBets(player, 1)] }]
      : [];
  },
  { bought: (player) => void Object.assign(streakOf(player), { lastDay: dayNumber() - 1, paidOn: dayNumber() }) },
);

hears(LoggedIn, (player) => {
  const { status } = streakNow(player);
  if (!isOn(player, 'xTreat') || status === 'CLAIMED_TODAY') return;
  tell(player, TreatNotification, { treatType: dailyTreat, kind: status === 'LOST' ? 'LOST' : 'READY' }, { confirm: false });
});

function stateOf(player: Player, treatType: string) {
  if (treatType !== dailyTreat) return refuse(404, `There is no treat ${treatType}.`);
  if (!isOn(player, 'xTreat')) return undefined;
  const { streak, status } = streakNow(player);
  return {
    streak,
    currentPeriod: { index: status === 'CLAIMED_TODAY' ? streak : streak + 1, momentumStatus: status, endsAt: dayEndsIn() },
    periods: treats.map((id, i) => ({ index: i + 1, rewards: [...bundleOf(player, id)!], isClaimed: i < streak })),
  };
}

export const treatStandIn = standIn(TreatServer, {
  state: (player, { treatType }) => ({ state: stateOf(player, treatType) }),
  claim(player, { treatType }) {
    const rewards = isOn(player, 'xTreat') && treatType === dailyTreat ? claimTreat(player) : [];
    return { state: stateOf(player, treatType), rewards };
  },
  reset(player, { treatType }) {
    if (streakNow(player).status === 'LOST') Object.assign(streakOf(player), { streak: 0, lastDay: 0 });
    return { state: stateOf(player, treatType) };
  },
});
