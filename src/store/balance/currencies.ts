import { hasFlag } from '../../framework/feature.ts';
import { type Outlet, outlet } from '../../framework/screen/outlets.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { renewedAfterSpins } from '../../runtime/live.ts';
import { inCents } from '../../runtime/numbers.ts';
import { list, nameIn, num, type Of } from '../../runtime/record.ts';
import { get, message, server } from '../../runtime/server.ts';
import { segments } from '../../runtime/server/flags.ts';
import { currencies, type CurrencyId, SkuId } from '../../runtime/server/kinds.ts';
import { Signal } from '../../runtime/signal.ts';

const Balances = { balances: list({ currencyId: nameIn(currencies), balance: num }) };
export type ToldBalances = Of<typeof Balances>;
export const CurrencyServer = server('stage_data:second_currency_service_path', {
  balances: get('balances', {}, Balances, { timeoutMs: 5000 }),
});
/** Something has been granted or spent. A server that doesn't say what the player has now is asked. */
export const CurrenciesChanged = message('second-currency.changed', Balances, 'REPLAY_LAST');

/** The reward items that fill a balance. */
export const currencyOfSku: ReadonlyMap<string, CurrencyId> = new Map([
  [SkuId.GEMS, 'GEMS'],
  [SkuId.GLIM_BUCKS, 'GLIM_BUCKS'],
  [SkuId.GLIM_VEVU_COINS, 'HERO_COINS'],
  [SkuId.FUN_POINTS, 'FUN_POINTS'],
  [SkuId.STAR_COINS, 'STAR_COINS'],
  [SkuId.PET_POINTS, 'PET_POINTS'],
  [SkuId.PUZZLE_COINS, 'PUZZLE_COINS'],
  [SkuId.MASCOT_CRUISE_COINS, 'MASCOT_CRUISE_COINS'],
  [SkuId.FEATURE_CHOICE_COINS, 'FEATURE_CHOICE_COINS'],
]);

export const skuOfCurrency = (currencyId: CurrencyId): string | undefined => [...currencyOfSku].find(([, id]) => id === currencyId)?.[0];

/** Where a currency is shown, and its items fly to. */
export const currencyPurse = (currencyId: CurrencyId): Outlet => outlet(`purse:${currencyId}`);

type BalanceRefreshMode = 'SILENT' | 'WITH_ANIMATION';
interface CurrencyChange {
  readonly currencyId: CurrencyId;
  readonly balance: number;
  readonly mode: BalanceRefreshMode;
}

const heldFromStart = [
  'GEMS',
  'FUN_POINTS',
  'STAR_COINS',
  'PET_POINTS',
  'PUZZLE_COINS',
  'HERO_COINS',
  'MASCOT_CRUISE_COINS',
  'FEATURE_CHOICE_COINS',
  'FREE',
] as const;

/** What the player has besides coins. Until the server has answered, that is nothing. */
class SecondCurrencyBalances {
  readonly secondCurrencyChanged = new Signal<CurrencyChange>();
  /** Whether the server has told them. What changes before that is no gain. */
  isKnown = false;
  readonly #balances = new Map<CurrencyId, number>(heldFromStart.map((currencyId) => [currencyId, 0]));
  #asked = 0;
  #kept = 0;

  constructor(private readonly session: Host) {}

  /** -1 for a currency of which the server has never told. */
  getCurrencyValue(currencyId: CurrencyId): number {
    return this.#balances.get(currencyId) ?? -1;
  }
  getCurrencyBalance(currencyId: CurrencyId): number {
    return Math.max(0, this.getCurrencyValue(currencyId));
  }

  /** Asks, unless a message has told them. */
  async refreshBalance(mode: BalanceRefreshMode, told?: ToldBalances): Promise<unknown> {
    if (!this.#areInUse) return undefined;
    const turn = ++this.#asked;
    const now = told?.balances.length ? told : await this.session.ask(CurrencyServer.balances);
    if (turn < this.#kept) return now; // an older answer never replaces a newer one
    this.#kept = turn;
    for (const { currencyId, balance } of now.balances) this.#update({ currencyId, balance, mode });
    this.isKnown = true;
    return now;
  }

  /** Shows at once what the player has spent. */
  decreaseBalance(currencyId: CurrencyId, amount: number): void {
    if (!this.#areInUse) return;
    this.#update({ currencyId, balance: inCents(Math.max(0, this.getCurrencyBalance(currencyId) - amount)), mode: 'WITH_ANIMATION' });
  }

  /** Shows one balance now and whenever it changes. */
  watch(host: Host, currencyId: CurrencyId, see: (balance: number, mode: BalanceRefreshMode) => void): void {
    host.get(afterSpins).watch(host, () => {});
    host.on(this.secondCurrencyChanged, (change) => change.currencyId === currencyId && see(change.balance, change.mode));
    see(this.getCurrencyBalance(currencyId), 'SILENT');
  }

  get #areInUse(): boolean {
    return hasFlag(this.session, segments.SECOND_CURRENCY);
  }

  #update(change: CurrencyChange): void {
    if (this.#balances.get(change.currencyId) === change.balance) return;
    this.#balances.set(change.currencyId, change.balance);
    this.secondCurrencyChanged.emit(change);
  }
}
export const secondCurrencies = perSession((session) => new SecondCurrencyBalances(session));

/** Spins bring some of them, of which not every server tells. */
const afterSpins = renewedAfterSpins((session) => session.get(secondCurrencies).refreshBalance('WITH_ANIMATION'), CurrenciesChanged);
