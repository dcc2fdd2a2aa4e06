import { currencies, SkuId } from '../../runtime/server/kinds.ts';
import { item } from '../../stand-in/inventory.ts';
import { sells } from '../../stand-in/sales.ts';

/** Dollars, and how much more than in the smallest pack each of them buys. */
const packs = [[1.99, 1], [4.99, 1.1], [9.99, 1.25], [19.99, 1.5], [49.99, 1.75], [99.99, 2]] as const; // prettier-ignore
const size = (cost: number, more: number, unit: number) => Math.round(Math.ceil(cost) * more) * unit;

sells('COINS_V2', ({ level }) =>
  packs.map(([cost, more]) => ({
    cost,
    alternativeOptions: [{ currencyId: currencies.GLIM_BUCKS, cost }],
    items: [item(SkuId.COINS, size(cost, more, 490_000 + 10_000 * level))],
  })),
);
sells(
  'GEMS_V2',
  packs.map(([cost, more]) => ({ cost, items: [item(SkuId.GEMS, size(cost, more, 50))] })),
);
