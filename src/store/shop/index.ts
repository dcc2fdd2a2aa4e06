import { feature } from '../../framework/feature.ts';
import { Machines } from '../../machine/api.ts';
import { answer, isServed } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { latest } from '../../runtime/turns.ts';
import { playerGrew } from '../../runtime/wallet.ts';
import { GlimStore, Payments } from '../api.ts';
import { bonusDoor } from '../user-bonuses/api.ts';
import { StoreOffers } from './api.ts';
import { collectReadyCoins, gridConfiguration, loadGrid } from './data.ts';
import { storeSettings } from './grid.ts';
import { openStore } from './store-popup.ts';

/** An offer made for this moment, or else the store. */
async function offerCoins(host: Host): Promise<boolean> {
  const isOffered = isServed(host, StoreOffers.offerCoins) && (await host.ask(StoreOffers.offerCoins));
  if (!isOffered) await openStore(host, { transactionSourceType: 'OUT_OF_COINS', activationSource: 'out_of_coins' });
  return true;
}

/** Packs grow with the player, so the pages are fetched anew some time after each new level, rank and class in the club. */
function keepPagesWarm(host: Host): void {
  const warm = latest(host, async (me) => {
    await me.delay(storeSettings.ppCacheUpdateDelayOnLevelUpMs);
    await loadGrid(me, true);
  });
  host.on(host.get(playerGrew), () => void (host.get(gridConfiguration).isKnown && host.start(() => warm())));
  host.on(Payments.purchased, () => host.get(gridConfiguration).isKnown && host.get(gridConfiguration).refresh());
}

export default feature({
  always: [
    bonusDoor('STORE_BONUS', 'GEMS_STORE_BONUS'),
    answer(GlimStore, { open: openStore, collectBonus: collectReadyCoins }),
    answer(Machines, { tooFewCoins: offerCoins }),
    keepPagesWarm,
  ],
});
