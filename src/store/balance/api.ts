/** What the player owns besides the coins of `runtime/wallet.ts`. */
export { type BalanceRefreshMode, type CurrencyChange, currencyOfSku, currencyPurse, secondCurrencies } from './currencies.ts';
