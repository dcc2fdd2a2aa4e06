/** What every stand-in store does behind its own manners: ask the player, take no money, and remember what isn't finished. */

import type { StoreAnswer } from '../../../src/store/billing/plugins.ts';
import type { Receipt } from '../../../src/store/billing/receipts.stand-in.ts';

/** `pending`: it is paid a little later, as when a parent must allow it. `crash`: it is paid, and the app dies before it hears of that. */
export const outcomes = ['success', 'cancel', 'error', 'pending', 'crash'] as const;
export type Outcome = (typeof outcomes)[number];

export interface Bill {
  readonly store: string;
  readonly productId: string;
  readonly price: string;
  /** In which the player plays the game. */
  readonly language?: string | undefined;
}
export interface Sale extends Receipt {
  readonly paidAt: number;
}

export interface Surroundings {
  readonly name: string;
  readonly currency: string;
  /** Outlasts the app. */
  readonly sales: { get(): readonly Sale[] | undefined; set(sales: readonly Sale[]): void };
  ask(bill: Bill): Promise<Outcome>;
  crash(): void;
  newId(): string;
}

const rates: Readonly<Record<string, number>> = { USD: 1, EUR: 1.1, GBP: 0.9, CHF: 1 };
export const pendingMs = 10_000;

export class Till {
  #tell: (sale: Sale) => void = () => {};

  constructor(private readonly around: Surroundings) {}

  /** The name of a product ends with its price in cents. */
  product(productId: string): { readonly price: string; readonly micros: number; readonly currency: string } | undefined {
    const { currency } = this.around;
    const cents = Math.round(Number(/_(\d+)$/.exec(productId)?.[1]) * (rates[currency] ?? 1));
    return cents ? { price: `${(cents / 100).toFixed(2)} ${currency}`, micros: cents * 10_000, currency } : undefined;
  }

  async buy(productId: string, ticket = ''): Promise<StoreAnswer<Sale>> {
    const { name: store, ask, crash, newId, sales } = this.around;
    const price = this.product(productId)?.price;
    if (!price) return { code: 'ERROR', message: `${store} doesn't sell ${productId}.` };
    if (this.#sales.some((sale) => sale.productId === productId)) return { code: 'ITEM_ALREADY_OWNED' };
    const outcome = await ask({ store, productId, price });
    if (outcome === 'cancel') return { code: 'USER_CANCELED' };
    if (outcome === 'error') return { code: 'ERROR', message: 'The card was declined.' };
    const sale = { orderId: newId(), productId, ticket, paidAt: Date.now() + (outcome === 'pending' ? pendingMs : 0) };
    sales.set([...this.#sales, sale]);
    if (outcome === 'success') return { code: 'OK', report: sale };
    if (outcome === 'pending') return (this.#tellWhenPaid(sale), { code: 'PENDING' });
    crash();
    return new Promise(() => {});
  }

  unfinished(): Sale[] {
    return this.#sales.filter(({ paidAt }) => paidAt <= Date.now());
  }
  finish(orderId: string): void {
    this.around.sales.set(this.#sales.filter((sale) => sale.orderId !== orderId));
  }

  onPaid(tell: (sale: Sale) => void): void {
    this.#tell = tell;
    for (const sale of this.#sales) if (sale.paidAt > Date.now()) this.#tellWhenPaid(sale);
  }

  get #sales(): readonly Sale[] {
    return this.around.sales.get() ?? [];
  }
  #tellWhenPaid(sale: Sale): void {
    setTimeout(() => this.#tell(sale), sale.paidAt - Date.now() + 1);
  }
}
