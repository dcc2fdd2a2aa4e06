import { gemsPerDollar } from '../../stand-in/economy.ts';
import type { Player } from '../../stand-in/player.ts';
import type { Order } from '../../stand-in/sales.ts';
import { getCoinsAmount, getSkuAmount, SkuId } from '../rewards/api.ts';
import { coinsBoughtFor } from './stand-in.ts';

/** The coins of an order, and those that the store would sell this player for the price of its gems. */
export const coinsWorth = (player: Player, { items }: Order): number =>
  getCoinsAmount(items) + coinsBoughtFor(player, getSkuAmount(items, SkuId.GEMS) / gemsPerDollar);
