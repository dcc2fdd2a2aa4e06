import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, onlyFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { WatermarksServer, WatermarksUpdate } from './server.ts';

onlyFor('WatermarksBar', ({ level }) => level >= 8);

const roundMs = days(3);
const iconId = 5;
/** Prizes in usual bets, or in gems. */
const track = [
  { points: 20, bets: 5 },
  { points: 60, gems: 10 },
  { points: 140, bets: 25 },
  { points: 300, gems: 40 },
  { points: 600, bets: 120 },
];

const keptOf = keeps('watermarks', () => ({ round: 0, points: 0 }));
export function watermarksOf(player: Player) {
  const [kept, round] = [keptOf(player), Math.floor(clock.now() / roundMs)];
  return kept.round === round ? kept : Object.assign(kept, { round, points: 0 });
}
const minBetOf = (player: Player) => Math.max(1000, usualBet(player) / 25);
const milestonesOf = (player: Player) =>
  track.map(({ points, bets = 0, gems = 0 }) => ({
    points,
    rewards: [gems ? item(SkuId.GEMS, gems) : item(SkuId.COINS, bets * usualBet(player))],
  }));

hears(Spun, (player, { bet, icons = [] }) => {
  const found = icons.filter((icon) => icon === iconId).length;
  if (found === 0 || bet < minBetOf(player) || !isOn(player, 'WatermarksBar')) return;
  const kept = watermarksOf(player);
  const before = kept.points;
  kept.points += found;
  const reached = milestonesOf(player).filter(({ points }) => before < points && points <= kept.points);
  tell(player, WatermarksUpdate, { points: kept.points, rewards: grant(player, reached.flatMap(({ rewards }) => rewards)) }); // prettier-ignore
});

operators({
  settings: { watermarksBar: { alertStateThresholdTime: 180 } },
  assets: { watermarks_clover: [{ name: 'watermark_icon', kind: 'IMAGE', data: 'WatermarksBar/mark' }] },
});

export const watermarksStandIn = standIn(WatermarksServer, {
  state: (player) =>
    isOn(player, 'WatermarksBar')
      ? {
          bar: {
            points: watermarksOf(player).points,
            endsAt: roundMs - (clock.now() % roundMs),
            milestones: milestonesOf(player),
            watermark: { assetsId: 'watermarks_clover', iconId, minBet: minBetOf(player) },
          },
        }
      : {},
});
