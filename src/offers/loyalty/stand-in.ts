/** What players earn in the loyalty programme, and what that is worth in the game. The partner's own site and service, in `local/partners`, show it. */

import { newId } from '../../runtime/base/bytes.ts';
import { clock } from '../../runtime/clock.ts';
import { Bought, hears, LevelledUp } from '../../stand-in/events.ts';
import { operators } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import type { Order } from '../../stand-in/sales.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { days } from '../../stand-in/time.ts';
import { LoyaltyServer } from './server.ts';

operators({ config: { pxs: { app_key: 'glimmerbay' } } });

/** From the lowest to the highest, with the points that they need. */
export const levels = [
  { statusId: 1, statusLabel: 'Bronze', minPoints: 0 },
  { statusId: 2, statusLabel: 'Silver', minPoints: 500 },
  { statusId: 3, statusLabel: 'Gold', minPoints: 2500 },
  { statusId: 4, statusLabel: 'Platinum', minPoints: 10_000 },
  { statusId: 5, statusLabel: 'Diamond', minPoints: 40_000 },
  { statusId: 6, statusLabel: 'Royal Diamond', minPoints: 150_000 },
  { statusId: 7, statusLabel: 'Black Diamond', minPoints: 500_000 },
];
export const levelFor = (points: number) => levels.findLast(({ minPoints }) => minPoints <= points)!;

/** What a level of the game, and a unit of money, bring. */
export const earnings = { welcome: 100, levelUp: 25, pointsPerUnit: 20, creditsPerUnit: 5, creditsCap: 1000, signIn: 250 };

interface StatusChange {
  readonly previousStatusId: number;
  readonly event: { timestamp: number; sourceApp: string; source: string; amount: number; currency: string; transactionId: string };
}
export const membershipOf = keeps('loyalty', ({ level }) => ({
  points: earnings.welcome + earnings.levelUp * (level - 1),
  credits: 0,
  accountId: '',
  steps: [] as string[],
  changedAt: clock.now(),
  /** Told once. */
  change: undefined as StatusChange | undefined,
}));

/** As other features name the player's level: "BLACK_DIAMOND". */
export function tierOf(player: Player) {
  const { statusId, statusLabel } = levelFor(membershipOf(player).points);
  return { statusId, tier: statusLabel.toUpperCase().replace(' ', '_') };
}

/** By how much a level raises what the game gives: 0.25 is a quarter more. */
const shares = {
  TIME_BONUS: (statusId: number) => 0.05 * statusId,
  PURCHASE: (statusId: number) => 0.05 * (statusId - 1),
  GIFT: (statusId: number) => 0.25 * (statusId - 1),
};
export const loyaltyShare = (player: Player, benefit: keyof typeof shares): number => shares[benefit](tierOf(player).statusId);
const benefits = Object.fromEntries(
  Object.entries(shares).map(([benefit, share]) => [benefit, levels.map(({ statusId }) => share(statusId))]),
);

const promotion = (id: string, firstDay: number, length: number, effect: object) => {
  const week = days(4) + Math.floor((clock.now() - days(4)) / days(7)) * days(7); // since a Monday
  const isOver = clock.now() >= week + days(firstDay + length);
  const start = week + days(firstDay + (isOver ? 7 : 0));
  return { id, startTime: start / 1000, endTime: (start + days(length)) / 1000 - 1, ...effect };
};

/** Two promotions take turns through the week; the third is for those who have no account with the partner. */
export const promotions = () => [
  promotion('weekend', 4, 3, {
    type: 'SP_MULTIPLIER',
    statusPointsMultiplier: 2,
    eventType: 'all',
  }),
  promotion('credits', 0, 4, {
    type: 'RC_MULTIPLIER',
    rewardCreditsMultiplier: 1.5,
  }),
  promotion('signIn', 0, 7, {
    type: 'RC_FOR_PX_SIGN_IN',
  }),
];
function isRunning(id: string): boolean {
  const { startTime, endTime } = promotions().find((one) => one.id === id)!;
  return startTime * 1000 <= clock.now() && clock.now() < endTime * 1000;
}

const promotedBy = () => (isRunning('weekend') ? 2 : 1);

function earn(player: Player, points: number, source: string, amount: number): void {
  const membership = membershipOf(player);
  const before = levelFor(membership.points);
  membership.points += points;
  if (levelFor(membership.points) === before) return;
  membership.changedAt = clock.now();
  const event = { timestamp: clock.now() / 1000, sourceApp: 'glimmerbay', source, amount, currency: 'USD', transactionId: newId() };
  membership.change = { previousStatusId: before.statusId, event };
}

/** By a payment in money. */
export const statusPointsFor = ({ cost, currency }: Pick<Order, 'cost' | 'currency'>): number =>
  currency === 'MONEY' ? Math.round(earnings.pointsPerUnit * cost * promotedBy()) : 0;

hears(LevelledUp, (player) => earn(player, earnings.levelUp * promotedBy(), 'LEVEL_UP', 1));
hears(Bought, (player, order) => {
  const { cost, currency } = order;
  if (currency !== 'MONEY') return;
  earn(player, statusPointsFor(order), 'PURCHASE', cost);
  const credits = earnings.creditsPerUnit * cost * (isRunning('credits') ? 1.5 : 1);
  membershipOf(player).credits += Math.min(Math.round(credits), earnings.creditsCap);
});

export const loyaltyStandIn = standIn(LoyaltyServer, {
  status(player) {
    const { points } = membershipOf(player);
    return { statusId: levelFor(points).statusId, statusPoints: points, isMaintenance: false, benefits };
  },
});
