import type { Offer } from '../stand-in/sales.ts';

type Sales = typeof import('../stand-in/sales.ts');

/** In what all is sold that costs gems or money. For money there must be a `SlowStore`: a phone's store has tests of its own. */
export const prices = { are: 'GEMS' as 'GEMS' | 'MONEY' };

/** `vi.mock('../stand-in/sales.ts', async (load) => (await import('./one-currency.ts')).inOneCurrency(await load()))`. */
export function inOneCurrency(sales: Sales): Sales {
  const priced = ({ currency = 'MONEY', cost, ...offer }: Offer): Offer =>
    currency === 'MONEY' || currency === 'GEMS' ? { ...offer, cost: Math.ceil(cost), currency: prices.are } : { ...offer, cost, currency };
  const sells: Sales['sells'] = (type, offers, about) =>
    sales.sells(type, (player) => (typeof offers === 'function' ? offers(player) : offers).map(priced), about);
  return { ...sales, sells };
}
