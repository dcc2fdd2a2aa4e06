import { clock } from '../../../../runtime/clock.ts';
import { wayBetween } from '../../../../runtime/numbers.ts';
import { Random } from '../../../../runtime/random.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { usualBet } from '../../../../stand-in/economy.ts';
import { hears, Spun } from '../../../../stand-in/events.ts';
import { item } from '../../../../stand-in/inventory.ts';
import { tell } from '../../../../stand-in/people.ts';
import { keeps, type Player } from '../../../../stand-in/player.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { days } from '../../../../stand-in/time.ts';
import { holdBonus } from '../../../../store/user-bonuses/stand-in.ts';
import { RegaliaFound, RegaliaServer } from './server.ts';

/** The machines on whose reels regalia lie. */
export const regaliaMachines: readonly number[] = [7, 491];

/**
 * A ring, a chalice and a crown: how many fill each jackpot, with how many of the player's usual bets it begins, and how often
 * one is found. Together they give back about three coins of a hundred.
 */
const kinds = [
  { size: 3, bets: 1, weight: 6 },
  { size: 4, bets: 5, weight: 3 },
  { size: 5, bets: 24, weight: 1 },
];
/** At the usual bet. Whoever bets less finds fewer, since the jackpots stay as large. */
const spinsForAnItem = 50;
/** Of every bet, into each jackpot. */
const share = 0.002;

interface Shelf {
  count: number;
  coins: number;
  since: number;
}
const shelfOf = keeps('regalia', (): Record<string, Shelf> => ({}));
const chance = new Random();

const seedOf = (player: Player, type: number) => kinds[type]!.bets * usualBet(player);
/** It grows with the player's bets, and with everybody's: by as much as it began with, within a day. */
const amountOf = (player: Player, { coins, since }: Shelf, type: number) =>
  Math.floor(coins + seedOf(player, type) * wayBetween(clock.now(), since, since + days(1)));
const shelf = (player: Player, machine: number, type: number) =>
  (shelfOf(player)[`${machine}/${type}`] ??= { count: 0, coins: seedOf(player, type), since: clock.now() });

export function findRegalia(player: Player, machineId: number, jackpotType: number, itemsAmount = 1): void {
  const own = shelf(player, machineId, jackpotType);
  own.count += itemsAmount;
  const isFull = own.count >= kinds[jackpotType]!.size;
  const bonusIds = isFull ? [holdBonus(player, 'PROGRESSIVE_JACKPOT', [item(SkuId.COINS, amountOf(player, own, jackpotType))])] : [];
  if (isFull) delete shelfOf(player)[`${machineId}/${jackpotType}`];
  tell(player, RegaliaFound, { machineId, jackpotType, itemsAmount, bonusIds });
}

hears(Spun, (player, { machine, kind, bet }) => {
  if (kind !== 'spin' || !regaliaMachines.includes(machine)) return;
  for (const type of kinds.keys()) shelf(player, machine, type).coins += bet * share;
  if (!chance.chance(bet / usualBet(player) / spinsForAnItem)) return;
  findRegalia(player, machine, chance.weighted(kinds.map(({ weight }, type) => [type, weight] as const)));
});

export const regaliaStandIn = standIn(RegaliaServer, {
  progress: (player, { machineId }) => ({
    jackpots: !regaliaMachines.includes(machineId)
      ? []
      : kinds.map(({ size }, index) => {
          const own = shelf(player, machineId, index);
          return { index, amount: amountOf(player, own, index), currentItemsCount: own.count, maxItemsCount: size };
        }),
  }),
});
