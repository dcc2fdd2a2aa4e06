import type { Offer } from '../stand-in/sales.ts';

type Sales = typeof import('../stand-in/sales.ts');

/**
 * Sells for gems what would cost money, which needs a phone's store that has tests of its own:
 * `vi.mock('../stand-in/sales.ts', async (load) => (await import('./for-gems.ts')).forGems(await load()))`.
 */
export function forGems(sales: Sales): Sales {
  const inGems = ({ currency = 'MONEY', cost, ...offer }: Offer): Offer =>
    currency === 'MONEY' ? { ...offer, cost: Math.ceil(cost), currency: 'GEMS' } : { ...offer, cost, currency };
  const sells: Sales['sells'] = (type, offers, about) =>
    sales.sells(type, (player) => (typeof offers === 'function' ? offers(player) : offers).map(inGems), about);
  return { ...sales, sells };
}
