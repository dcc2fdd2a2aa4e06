/** Tokens for sale, when those from spins are not enough. */

import { PersonalOffers, personalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';
import { seasonOf } from '../../arena-games/kit/api.ts';
import { playTogetherName } from './api.ts';
import { PlayTogetherEvents } from './events.ts';

export const PLAY_TOGETHER_EXTRA_TOKENS_OFFER = 'PLAY_TOGETHER_EXTRA_TOKENS_OFFER';
export const PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD = 'PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD';

/** Whether there are tokens to buy now; the server is asked for some if there are none. */
export async function isOfferAvailable(host: Host): Promise<boolean> {
  const offers = host.get(personalOffers);
  const find = () => offers.getActiveOfferByTrigger(PLAY_TOGETHER_EXTRA_TOKENS_OFFER) !== undefined;
  if (find()) return true;
  await host.ask(PersonalOffers.trigger, { triggerType: PLAY_TOGETHER_EXTRA_TOKENS_OFFER });
  return find();
}

export async function showExtraTokensOffer(
  host: Host,
  transactionSourceType: TransactionSourceType,
  showImmediately = false,
): Promise<void> {
  if (!(await seasonOf(host, playTogetherName))) return;
  const shown = await host.ask(PersonalOffers.triggerAndShow, {
    transactionSourceType,
    triggerType: PLAY_TOGETHER_EXTRA_TOKENS_OFFER,
    offerTypes: ['RECHARGE'],
    showImmediately,
    cancelExisting: true,
  });
  if (shown.is === 'purchased' && shown.purchase.status === 'COMPLETED') host.publish(PlayTogetherEvents.offerPurchased);
}
