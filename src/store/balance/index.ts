import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { TopPurseOutlet } from '../../lobby/api.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { latest } from '../../runtime/turns.ts';
import { wallet } from '../../runtime/wallet.ts';
import { GlimStore } from '../api.ts';
import { timeBonusInfo, TimeBonuses } from '../time-bonuses/api.ts';
import { announceUnlocks } from '../unlock/announce.ts';
import { UnlockFeature } from '../unlock/api.ts';
import { Balances, currencyCounter, secondCurrencies } from './api.ts';
import { CurrenciesChanged } from './currencies.ts';

/** Milliseconds without a change of the coins after which the client's own sum is held against the server's. */
const calm = 2000;
/** Milliseconds that a reward gets to fly to its counter before that counts up. */
const flight = 1200;

function followServer(host: Host): void {
  const purse = host.get(wallet);
  const afterPause = (ms: number, work: () => Promise<void>) => latest(host, (me) => me.delay(ms).then(work));
  host.on(
    purse.counted,
    afterPause(calm, () => purse.updateScores()),
  );
  host.on(
    CurrenciesChanged,
    afterPause(flight, () => host.get(secondCurrencies).refreshBalance('WITH_ANIMATION')),
  );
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
