import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';
import { GlimStore, hasPaid } from '../../../store/api.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import { allMovesSeen } from '../kit/api.ts';
import { SnakesAndLadders } from './api.ts';
import { dice, log, refreshState } from './game.ts';

/** Offers more dice, if the server has an offer for the player. */
export async function showSnakesV2Offer(host: Host, transactionSourceType: TransactionSourceType, showImmediately = false): Promise<void> {
  log.info(`SnakesV2 showOffer requested (source=${transactionSourceType}, immediate=${showImmediately})`);
  const result = await host.ask(PersonalOffers.triggerAndShow, {
    transactionSourceType,
    triggerType: 'SNL_V2_OFFER',
    offerTypes: ['RECHARGE'],
    showImmediately,
    cancelExisting: true,
  });
  if (hasPaid(result)) await refreshState(host);
}

/** After the login, after the store, and where a banner promises it. */
export function offerTriggers(host: Host): void {
  host.on(InApps.shown, (hasShown) => hasShown && showSnakesV2Offer(host, 'SNL_OFFER_ON_LOGIN'));
  host.on(GlimStore.closed, () => showSnakesV2Offer(host, 'SNL_OFFER_ON_CLOSE_PAYMENT_PAGE'));
  host.on(SnakesAndLadders.openOffer, (asked) => showSnakesV2Offer(host, asked.transactionSourceType, asked.showImmediately));
}

/** Offers dice each time that the player has spent the last one. */
export function outOfDiceOffer(host: Host): void {
  const now = host.get(dice);
  let previous = now.isKnown ? now.value?.totalTokens : undefined;
  now.watch(host, (value) => {
    if (!value) return undefined;
    const had = (previous ?? value.totalTokens) > 0;
    previous = value.totalTokens;
    if (!had || value.totalTokens > 0) return undefined;
    log.info('Triggering out-of-dices offer');
    return host.start(async (me) => {
      await allMovesSeen(me);
      await showSnakesV2Offer(me, 'SNL_OFFER_ON_OUT_OF_DICE', true);
    });
  });
}
