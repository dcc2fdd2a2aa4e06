/** What the player owns. The coins themselves are in `runtime/wallet.ts`. */

import { request, topic } from '../../runtime/bus.ts';
import type { CurrencyId } from '../../runtime/server/kinds.ts';

export { currencyCounter } from './counter.ts';
export { currencyOfSku, secondCurrencies } from './currencies.ts';

export const Balances = topic('GB.Balances', {
  /** Reads the coins anew, and answers how many the server has counted. */
  updateScores: request<void, number | undefined>('UpdateScores'),
  /** How many of the old coins one coin is worth; 0 for a player whose coins were never converted. */
  conversionRate: request<void, number>('GetCoinsV2ConversionRate', 0),
  secondCurrency: request<{ currencyId: CurrencyId }, { balance: number }>('GetSecondCurrencyBalance', { balance: 0 }),
});
