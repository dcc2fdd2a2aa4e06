import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { TopPurseOutlet } from '../../lobby/api.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { FeaturesChanged } from '../../runtime/server/features.ts';
import { latest } from '../../runtime/turns.ts';
import { wallet } from '../../runtime/wallet.ts';
import { GlimStore } from '../api.ts';
import { timeBonusInfo, TimeBonuses } from '../time-bonuses/api.ts';
import { announceUnlocks } from '../unlock/announce.ts';
import { UnlockFeature } from '../unlock/api.ts';
import { Balances, currencyCounter, secondCurrencies } from './api.ts';
import { CurrenciesChanged, type ToldBalances } from './currencies.ts';

/** Milliseconds without a change of the coins after which the client's own sum is held against the server's. */
const calm = 2000;
/** Milliseconds that a reward gets to fly to its counter before that counts up. */
const flight = 1200;
/** Milliseconds until a balance is asked for again that did not come. */
const retryMs = 30_000;

function followServer(host: Host): void {
  const [purse, currencies] = [host.get(wallet), host.get(secondCurrencies)];
  /** Asks until there is an answer, or the player would go on with a wrong sum. */
  const reading = <A extends unknown[]>(read: (...args: A) => Promise<unknown>) =>
    latest(host, async (me, ms: number, ...args: A) => {
      await me.delay(ms);
      while (!(await me.attempt(read(...args).then(() => true)))) await me.delay(retryMs);
    });
  const readCoins = reading(() => purse.updateScores());
  const readCurrencies = reading((told?: ToldBalances) =>
    currencies.refreshBalance(currencies.isKnown ? 'WITH_ANIMATION' : 'SILENT', told),
  );
  host.on(purse.counted, () => readCoins(calm));
  host.on(CurrenciesChanged, (told) => readCurrencies(flight, told));
  // The segment of the currencies may be among them. They also come after each new connection: what was said before it is lost.
  host.on(FeaturesChanged, () => readCurrencies(flight));
  host.start(() => readCurrencies(0));
}

export default feature({
  game: [(host) => host.ask(UnlockFeature.subscribe)],
  always: [
    followServer,
    announceUnlocks,
    answer(Balances, {
      async updateScores(host) {
        await host.get(wallet).updateScores();
        return host.get(wallet).serverBalance;
      },
      secondCurrency: (host, { currencyId }) => ({ balance: host.get(secondCurrencies).getCurrencyBalance(currencyId) }),
    }),
    answer(TimeBonuses, {
      currentBonus: async (host, { fromCache }) =>
        (await (fromCache ? host.ask(timeBonusInfo) : host.get(timeBonusInfo).refresh())).currentBonus,
    }),
    fill(TopPurseOutlet, (host, node) =>
      currencyCounter(host, node, 'GEMS', () => host.ask(GlimStore.open, { tab: 'GEMS', activationSource: 'top_panel' })),
    ),
  ],
});
