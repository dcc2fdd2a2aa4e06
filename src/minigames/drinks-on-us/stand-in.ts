/** Which drinks a purchase brings, and what they are worth. */

import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { grants, item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { comesWith } from '../../stand-in/sales.ts';
import { getCoinsAmount } from '../../store/rewards/api.ts';
import { holdBonus } from '../../store/user-bonuses/stand-in.ts';
import { type Cocktail, drinkLooks, totalPercentage } from './model.ts';

const chance = new Random();
/**
 * The won and the lost drinks of a round add up to this number, as long as no more wins are asked
 * for.
 */
const shakers = 6;
const shares = [10, 12.5, 15, 20, 25, 40];
/** So often all drinks of a purchase win. */
const winAllChance = 0.5;

const cocktail = (hasExtraDrink = false): Cocktail => ({
  type: chance.pick(drinkLooks)!,
  percentage: chance.pick(shares)!,
  hasExtraDrink,
});

/** Drinks for somebody who has bought so many coins. */
export function holdDrinks(player: Player, { coins = 100 * usualBet(player), isWinAll = false, wins = 1 + chance.next(3) } = {}): string {
  // Where all win, wins is ignored. With wins = 2 there are two won and four lost drinks.
  const count = isWinAll ? shakers : wins;
  // Each winner but the last brings another drink, so three winners carry true, true, false. Where
  // all win, none does.
  const wonCocktails = Array.from({ length: count }, (_, i) => cocktail(!isWinAll && i < count - 1));
  const lostCocktails = Array.from({ length: shakers - count }, () => cocktail());
  // The percentages are summed before they are applied: 12.5 and 25 on 1000 coins pay 375. Lost
  // drinks add nothing.
  const paid = Math.round((coins * totalPercentage(wonCocktails)) / 100);
  return holdBonus(player, isWinAll ? 'DRINKS_ON_US_WIN_ALL' : 'DRINKS_ON_US', [item(SkuId.COINS, paid)], { wonCocktails, lostCocktails });
}

// Coins that are not a number are left out, so that the default of holdDrinks applies. Chance
// decides about isWinAll if the item doesn't say.
grants(
  SkuId.COCKTAIL_BONUS,
  (player, { coins, isWinAll = chance.chance(winAllChance) }) =>
    void holdDrinks(player, { ...(typeof coins === 'number' && { coins }), isWinAll: isWinAll === true }),
);

/** With the largest pack of coins comes a round. */
comesWith((_, { pageType, cost, currency = 'MONEY', items }) =>
  pageType === 'COINS_V2' && currency === 'MONEY' && cost >= 90
    ? [item(SkuId.COCKTAIL_BONUS, { amount: 1, coins: getCoinsAmount(items) })]
    : [],
);
