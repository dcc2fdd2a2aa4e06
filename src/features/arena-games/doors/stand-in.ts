/*
 * Plays the server's part of the doors game: it fills fifteen cabins, sells and trades tickets,
 * and names the picture of each cabin. The rules ask for the boards, whose prizes are worked out
 * from the player's usual bet and from two multipliers kept for the player. Finds raise those
 * multipliers through the grants below, and winning the prize or the wheel they belong to sets
 * them back to 1.
 */
import { playsPickGame } from '../../../minigames/pick-games/stand-in.ts';
import { personalOffer } from '../../../offers/personal-offers/stand-in.ts';
import { range } from '../../../runtime/numbers.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor, dollarsFor, gemsFor, usualBet } from '../../../stand-in/economy.ts';
import { isRunning, timingOf } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { hours, seasonal } from '../../../stand-in/time.ts';
import { tradesGood } from '../../clans/wall/wall.stand-in.ts';

/**
 * Also part of the asset names at the end, such as doorsgame_7_board_1, so the two change
 * together.
 */
const pickGameId = 7;
/** In bets, what is found in a cabin; and the main prize, or the wheel that stands in its place. */
const cabins: readonly { readonly doors: number; readonly main: number | 'regular' | 'highRoller' }[] = [
  { doors: 4, main: 5 },
  { doors: 4, main: 6 },
  { doors: 6, main: 'regular' },
  { doors: 6, main: 8 },
  { doors: 6, main: 9 },
  { doors: 8, main: 'regular' },
  { doors: 8, main: 12 },
  { doors: 6, main: 10 },
  { doors: 8, main: 14 },
  { doors: 8, main: 'highRoller' },
  { doors: 4, main: 8 },
  { doors: 6, main: 11 },
  { doors: 6, main: 'regular' },
  { doors: 8, main: 16 },
  { doors: 8, main: 150 },
];
/**
 * The names must match the wagon pictures; gold is kept apart for the last cabin.
 */
const paints = ['red', 'green', 'blue'] as const;

const event = segments.DOORS_GAME;
const timing = timingOf(event);
/** By how much the next main prize and the next wheel pay more. */
const raisedOf = seasonal('doorsGame', timing, () => ({ prize: 1, wheel: 1 }));

/** The main prize first. */
function hiddenIn(player: Player, cabin: number) {
  // The cabin must be an index into the table, 0 to 14; the assertion hides a wrong one from the
  // compiler.
  const { doors, main } = cabins[cabin]!;
  const [bet, raised] = [usualBet(player), raisedOf(player)];
  const coins = (bets: number) => ({ items: [item(SkuId.COINS, Math.round(bets * bet))] });
  // A number is a prize in bets: 12 with a raise of 1.5 gives 18 bets. A name is the wheel's
  // configuration, and there the raise goes into the wheel's bet.
  const prize =
    typeof main === 'number'
      ? item(SkuId.MILESTONE_REWARD, Math.round(main * bet * raised.prize))
      : item(SkuId.JACKPOT_AND_WHEEL, { gameConfigId: main, bet: bet * raised.wheel });
  // The order matters, because smaller cabins take only the beginning. The charm needs at least 6
  // doors, and the upgrade or the gems need 8.
  const others = [
    coins(1 + cabin * 0.1),
    {},
    // They multiply each other until the next wheel.
    cabin % 3 === 0 ? { items: [item(SkuId.JACKPOT_AND_WHEEL_MULTIPLIER, { multiplier: 2 })] } : coins(1.5),
    coins(2),
    { result: 'LUCKY_CHARM' as const },
    { items: [typeof main === 'number' ? item(SkuId.MILESTONE_UPGRADE, { multiplier: 1.5 }) : item(SkuId.GEMS, 5)] },
    coins(3),
  ];
  // One door is the main prize's, so 4 doors take three of the others: coins, an empty one, and
  // the multiplier or 1.5 bets.
  return [{ items: [prize] }, ...others.slice(0, doors - 1)];
}

const hasFound = (items: readonly Item[], ...ids: readonly string[]) => items.some(({ skuId }) => ids.includes(skuId));

export const doorsRules = playsPickGame('DOORS_GAME', {
  pickGameId,
  assetId: 'doorsgame',
  flag: event,
  runs: timing,
  tickets: SkuId.DOORS_EXTRA_TICKETS,
  maxFreePicks: 10,
  spins: 4,
  // Worked out from the bet and the raises as they stand at the call, so a raise shows in boards
  // built after it.
  boards: (player) => range(cabins.length).map((cabin) => hiddenIn(player, cabin)),
  wheelMultiplier: (player) => raisedOf(player).wheel,
  found(player, items) {
    // This must be the kept object itself, since the lines below write to it. The prize and the
    // wheel are set back separately: winning a wheel leaves a raised main prize waiting for a
    // later cabin.
    const raised = raisedOf(player);
    if (hasFound(items, SkuId.MILESTONE_REWARD)) raised.prize = 1;
    if (hasFound(items, SkuId.JACKPOT_AND_WHEEL)) raised.wheel = 1;
  },
});

// The reward already holds its amount in coins, raise included, so it is paid out as it is.
grants(SkuId.MILESTONE_REWARD, (player, { amount = 0 }) => void grant(player, [item(SkuId.COINS, amount)]));
// Raises multiply: two upgrades of 1.5 before the next main prize make 2.25. A missing multiplier
// counts as 1 and changes nothing.
grants(SkuId.MILESTONE_UPGRADE, (player, { multiplier }) => void (raisedOf(player).prize *= Number(multiplier ?? 1)));
// Doubling in cabin 6 and again in cabin 9, before its wheel is won, makes 4.
grants(SkuId.JACKPOT_AND_WHEEL_MULTIPLIER, (player, { multiplier }) => void (raisedOf(player).wheel *= Number(multiplier ?? 1)));
grants(SkuId.DOORS_TICKETS_WITH_GAME_ACTIVATION, (player, data) => void grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, data)]));

const tickets = (amount: number) => item(SkuId.DOORS_EXTRA_TICKETS, amount);
/** In bets, with its share of the main prizes and the wheels. */
const ticketBrings = 11;
// Three tickets are priced as 3 × 11 = 33 bets.
sells('PICK_A_LOCK', (player) => [{ cost: gemsFor(player, 3 * ticketBrings, 45), currency: 'GEMS', items: [tickets(3)] }], { event });
sells(
  'DOORS_PREMIUM_WHEEL',
  // On average the wheel pays 45 times its bet.
  (player) => [{ cost: 2.99, items: [item(SkuId.JACKPOT_AND_WHEEL, { gameConfigId: 'premium', bet: coinsFor(player, 3) / 20 })] }],
  { event },
);
personalOffer({
  templateId: 'doorsTickets',
  pageType: 'DOORS_TICKETS',
  triggers: ['DOORS_TICKETS'],
  lastsMs: hours(1),
  againAfterMs: hours(1),
  event,
  // Eight tickets at 11 bets and 20 bets in coins make 108 bets, from which the price follows.
  options: (player) => [{ cost: dollarsFor(player, 8 * ticketBrings + 20, 2.99), items: [tickets(8), coinsWorthBets(player, 20)] }],
});

tradesGood('DoorsTickets', {
  isTraded: () => true,
  // The giver pays with a pick and the asker gets a whole ticket, so a trade moves one and makes
  // none.
  take: (giver) => doorsRules.takePick(giver),
  give: (asker) => void grant(asker, [tickets(1)]),
  wishFor: (player) => {
    const { free, extra } = doorsRules.stateOf(player);
    // The last ticket is not asked for: one free and one extra make a wish, a single one does not.
    return isRunning(player, event) && free + extra > 1 ? { itemId: 'doors', itemGroupId: '' } : undefined;
  },
});

operators({
  on: ['wallTradeDoorsGame'],
  settings: { DOORS_GAME: { isJawTooltipsEnabled: false, isPickALockEnabled: true } },
  assets: Object.fromEntries(
    cabins.map((_, i) => {
      // Paints repeat every three cabins, so index 3 is red again. The last index, 14, is gold
      // instead.
      const paint = i === cabins.length - 1 ? 'gold' : paints[i % paints.length]!;
      // Asset names count boards from 1 while the table counts from 0.
      return [`doorsgame_${pickGameId}_board_${i + 1}`, [picture('cabin_skin', `DoorsGame/wagon-${paint}`)]];
    }),
  ),
});
