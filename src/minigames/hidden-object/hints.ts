import { hasFlag } from '../../framework/feature.ts';
import { PersonalOffers } from '../../offers/personal-offers/api.ts';
import type { Host } from '../../runtime/host.ts';
import { segments } from '../../runtime/server/flags.ts';
import { GlimStore, hasPaid } from '../../store/api.ts';
import type { HintsOffer } from './api.ts';
import { machineProgress } from './service.ts';

/** What was bought is in the progress that the server tells. */
export async function showHiddenObjectHintsOffer(
  host: Host,
  { transactionSourceType, showImmediately = false }: HintsOffer,
): Promise<boolean> {
  if (!hasFlag(host, segments.HIDDEN_OBJECT)) return false;
  const shown = await host.ask(PersonalOffers.triggerAndShow, {
    transactionSourceType,
    triggerType: 'HIDDEN_OBJECT_HINTS_OFFER',
    offerTypes: ['RECHARGE'],
    showImmediately,
    cancelExisting: true,
  });
  if (hasPaid(shown)) await host.attempt(host.get(machineProgress).refresh());
  return shown.is !== 'notShown';
}

/** Who has looked at the store, or has paid there, may want hints. A tapped message leads elsewhere. */
export const offerAfterStore = (host: Host): void =>
  void host.on(GlimStore.closed, async (result) => {
    if (!result.userMessageModel)
      await showHiddenObjectHintsOffer(host, { transactionSourceType: 'HIDDEN_OBJECT_OFFER_AFTER_CLOSE_PAYMENT_PAGE' });
  });
