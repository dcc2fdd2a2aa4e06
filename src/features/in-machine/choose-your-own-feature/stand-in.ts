/*
 * Plays the server for a feature that sells free spins whose number and multiplier the player
 * picks. Spins heard on machines of the `home` edition bring a clover each and move a running
 * average bet. The sale then lists an offer for each combination in `series`, priced in clovers
 * and played at that average. The popup's state and the offers read the same average and the same
 * discounts, so they agree on both.
 */
import { buyFreeSpinsRoute } from '../../../machine/answer.ts';
import { editionOf } from '../../../machine/editions.ts';
import { machineOf } from '../../../machine/stand-in/feature-sales.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { type Offer, sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days, hours } from '../../../stand-in/time.ts';
import { type Discount, FeatureChoiceServer, localTime } from './server.ts';

const home = 571;
/** A free spin there gives back about a bet, and a clover comes with each spin: they bring two percent of all that is played. */
const cloversAFreeSpin = 48;
const welcome = 600;

/** The fewest and the most free spins, by multiplier. The last mode knows none. */
const limits: Readonly<Record<number, readonly [least: number, most: number]>> = { 1: [5, 20], 2: [5, 15], 3: [5, 12], 5: [5, 8] };
/**
 * The place in this list is the mode number that goes out with an offer, so the order counts:
 * `state` reports the last one as new.
 */
const modes = [limits, limits, { 1: [5, 25] as const }];
/**
 * Both ends count: 5 to 20 gives 16 choices. The first two modes have 16 + 11 + 8 + 4 = 39 each
 * and the last has 21, so there are 99 in all, and an offer's id is its place here plus one.
 */
const series = modes.flatMap((multipliers, mode) =>
  Object.entries(multipliers).flatMap(([multiplier, [least, most]]) =>
    Array.from({ length: most - least + 1 }, (_, i) => ({ mode, multiplier: Number(multiplier), freeSpins: least + i })),
  ),
);
/**
 * Five spins at ×1 cost 5 × 1 × 48 = 240 before any discount, so the threshold sent is 239.
 */
const cheapest = Math.min(...series.map(({ multiplier, freeSpins }) => multiplier * freeSpins)) * cloversAFreeSpin;

/** The bets of the spins that have brought clovers. */
const cloversOf = keeps('clovers', (player) => {
  grant(player, [item(SkuId.FEATURE_CHOICE_COINS, welcome)]);
  return { averageBet: usualBet(player), spins: 0 };
});
/**
 * Rounded to whole hundreds and never below 100: 1249 becomes 1200, and 30 becomes 100.
 */
const averageBet = (player: Player) => Math.max(100, Math.round(cloversOf(player).averageBet / 100) * 100);

hears(Spun, (player, spin) => {
  if (editionOf(spin.machine) !== home || spin.kind !== 'spin') return;
  const own = cloversOf(player);
  own.spins++;
  // A true mean for the first 500 spins; after that each new bet weighs 1/500, so old ones fade.
  // The first spin divides by 1 and so replaces the usual bet altogether.
  own.averageBet += (spin.bet - own.averageBet) / Math.min(own.spins, 500);
  grant(player, [item(SkuId.FEATURE_CHOICE_COINS, 1)]);
});

/** Every evening, and all Sunday long. */
function discounts(now = localTime()): Discount[] {
  // The stamps hold local time as if it were UTC, so plain division finds midnight and the weekday
  // must be asked with `getUTCDay`.
  const today = Math.floor(now / days(1)) * days(1);
  const isSunday = new Date(today).getUTCDay() === 0;
  const all = [
    { Discount: 20, StartLocalTimestamp: today + hours(18), EndLocalTimestamp: today + hours(21) },
    ...(isSunday ? [{ Discount: 10, StartLocalTimestamp: today, EndLocalTimestamp: today + days(1) }] : []),
  ];
  return all.filter(({ StartLocalTimestamp, EndLocalTimestamp }) => StartLocalTimestamp <= now && now < EndLocalTimestamp);
}

sells('FEATURE_CHOICE', (player) => {
  const [bet, machine] = [averageBet(player), machineOf(player)];
  if (editionOf(machine) !== home) return [];
  // Discounts that overlap add up: on a Sunday at 19:00 it is 20 + 10 = 30 percent, and 240
  // clovers become 168.
  const off = sum(discounts().map(({ Discount }) => Discount)) / 100;
  return series.map((each, i): Offer => {
    const oldCost = each.freeSpins * each.multiplier * cloversAFreeSpin;
    const sold = { machine, feature: 'featureChoice', bet, route: buyFreeSpinsRoute, multiplierOption: `×${each.multiplier}`, ...each };
    return {
      optionId: i + 1,
      pageAttributeId: i + 1,
      cost: Math.round(oldCost * (1 - off)),
      oldCost,
      currency: 'FEATURE_CHOICE_COINS',
      items: [item(SkuId.MACHINE_FEATURE, sold)],
    };
  });
});

export const featureChoiceStandIn = standIn(FeatureChoiceServer, {
  state: (player) => ({
    averageBet: averageBet(player),
    choosePopupCoinsThreshold: cheapest - 1,
    newModes: [modes.length - 1],
    discounts: discounts(),
  }),
});
