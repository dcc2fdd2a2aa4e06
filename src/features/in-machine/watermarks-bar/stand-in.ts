import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, onlyFor } from '../../../stand-in/flags.ts';
import { coinsWorthBets, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { pass } from '../../../store/dash-points/stand-in.ts';
import { watermarksPass, WatermarksServer } from './server.ts';

onlyFor('WatermarksBar', ({ level }) => level >= 8);

const iconId = 5;
/** Prizes in usual bets, or in gems. */
const track = [
  { points: 20, bets: 5 },
  { points: 60, gems: 10 },
  { points: 140, bets: 25 },
  { points: 300, gems: 40 },
  { points: 600, bets: 120 },
].map(({ points, bets = 0, gems = 0 }) => ({
  points,
  items: (player: Player) => [gems ? item(SkuId.GEMS, gems) : coinsWorthBets(player, bets)],
}));

export const watermarks = pass({
  feature: watermarksPass,
  timing: { days: 3 },
  assetId: 'watermarks_clover',
  track,
  isOn: (player) => isOn(player, 'WatermarksBar'),
});
const minBetOf = (player: Player) => Math.max(1000, usualBet(player) / 25);

hears(Spun, (player, { bet, icons = [] }) => {
  if (bet >= minBetOf(player)) watermarks.addPoints(player, icons.filter((icon) => icon === iconId).length);
});

operators({
  settings: { watermarksBar: { watermarksBar: { alertStateThresholdTime: 180 } } },
  assets: { watermarks_clover: [{ name: 'watermark_icon', kind: 'IMAGE', data: 'WatermarksBar/mark' }] },
});

export const watermarksStandIn = standIn(WatermarksServer, {
  configuration: (player) => ({ assetsId: 'watermarks_clover', iconId, minBet: minBetOf(player) }),
});
