/** The server's side of the way that all dashes lead: its prizes, and the booster that adds points. */

import { clock } from '../../../../runtime/clock.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { isOn } from '../../../../stand-in/flags.ts';
import { coinsWorthBets, grants, type Item, item, type Items } from '../../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../../stand-in/player.ts';
import { sells } from '../../../../stand-in/sales.ts';
import { days, hours } from '../../../../stand-in/time.ts';
import { pass } from '../../../../store/dash-points/stand-in.ts';
import { dashesPass } from '../server.ts';
import type { SharpDasherState } from '../super/sharp-dasher.ts';

const gems = (amount: number): Item[] => [item(SkuId.GEMS, amount)];
const coins = (bets: number) => (player: Player) => [coinsWorthBets(player, bets)];

const stop = (points: number, FREE: Items, PAID: Items, PAID_PLUS: Items) =>
  Object.entries({ FREE, PAID, PAID_PLUS }).map(([type, items]) => ({ points, type: type as 'FREE' | 'PAID' | 'PAID_PLUS', items }));

/** How long a season lasts. */
export const passDays = 14;
export const dashes = pass({
  feature: dashesPass,
  timing: { days: passDays },
  assetId: 'dash_pass',
  track: [
    ...stop(40, gems(10), gems(15), gems(25)),
    ...stop(100, gems(20), coins(30), coins(50)),
    // Only for a while, and only for those who have bought a track.
    { points: 150, type: 'PAID', items: coins(40), until: days(10) },
    { points: 150, type: 'PAID_PLUS', items: coins(80), until: days(10), isPromo: true },
    ...stop(200, coins(40), gems(40), gems(70)),
    ...stop(350, gems(50), coins(80), coins(130)),
    ...stop(600, coins(100), gems(120), gems(200)),
    ...stop(900, gems(150), coins(300), coins(500)),
  ],
  isOn: (player) => isOn(player, 'dashes'),
  isCollectedByHand: true,
});

grants(SkuId.POINTS_BAR_PAID, (player) => dashes.buy(player, 'PAID'));
grants(SkuId.POINTS_BAR_PAID_PLUS, (player, { seasonId }) => dashes.buy(player, 'PAID_PLUS', seasonId as number | undefined));

const stages = [1, 2, 3].map((level) => ({ level, bundleId: 700 + level }));
const multipliers = [2, 3, 5];
const [stageMs, graceMs] = [hours(24), hours(12)];

const boosterOf = keeps('sharpDasher', () => ({ stageLevel: 0, stageExpiration: 0 }));
/** More time can be bought for a while after a stage is over; then the booster is gone. */
export function sharpDasherOf(player: Player): SharpDasherState {
  const own = boosterOf(player);
  if (clock.now() >= own.stageExpiration + graceMs) own.stageLevel = 0;
  const { stageLevel, stageExpiration } = own;
  return {
    stageLevel,
    stageMultiplier: multipliers[stageLevel - 1] ?? 0,
    stageExpiration,
    boosterExpiration: stageLevel ? stageExpiration + graceMs : 0,
    stages,
    multipliers,
    assetId: '',
  };
}
/** Each super dash that is finished while the booster runs leads to its next stage. Answers the bundle that it adds. */
export function boost(player: Player): number {
  const { stageLevel } = sharpDasherOf(player);
  const next = stages[Math.min(stageLevel, stages.length - 1)]!;
  Object.assign(boosterOf(player), { stageLevel: next.level, stageExpiration: clock.now() + stageMs });
  return next.bundleId;
}
sells('SHARP_DASHER_EXTRA_TIME', (player) =>
  sharpDasherOf(player).stageLevel
    ? [{ cost: 15, currency: 'GEMS', items: [item(SkuId.SHARP_DASHER_EXTEND_STAGE_TIME_SEC, hours(6) / 1000)] }]
    : [],
);
grants(SkuId.SHARP_DASHER_EXTEND_STAGE_TIME_SEC, (player, { amount = 0 }) => {
  const own = boosterOf(player);
  own.stageExpiration = Math.max(own.stageExpiration, clock.now()) + amount * 1000;
});

/** What a finished dash brings; a running stage makes more of it. */
export function earnDashPoints(player: Player, points: number): void {
  const { stageMultiplier, stageExpiration } = sharpDasherOf(player);
  dashes.addPoints(player, points * (stageExpiration > clock.now() ? stageMultiplier || 1 : 1));
}
