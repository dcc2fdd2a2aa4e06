/** Tokens for sale, when those from spins are not enough. */

import { PersonalOffers, personalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';
import { hasPaid } from '../../../store/api.ts';
import { seasonOf } from '../../arena-games/kit/api.ts';
import { playTogetherName } from './api.ts';
import { PlayTogetherEvents } from './events.ts';
import { storesOf } from './state.ts';

const PLAY_TOGETHER_EXTRA_TOKENS_OFFER = 'PLAY_TOGETHER_EXTRA_TOKENS_OFFER';
export const PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD = 'PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD';

/** Operators can have an offer for the arena alone. Without one there may be tokens for every place. */
const triggersFor = (trigger: string) => [...new Set([trigger, PLAY_TOGETHER_EXTRA_TOKENS_OFFER])];

/** Whether there are tokens to buy now; the server is asked for some if there are none. */
async function isOfferAvailable(host: Host): Promise<boolean> {
  const offers = host.get(personalOffers);
  const triggers = triggersFor(PLAY_TOGETHER_OFFER_INSIDE_GAME_BOARD);
  const find = () => triggers.some((trigger) => offers.getActiveOfferByTrigger(trigger) !== undefined);
  for (const triggerType of triggers) if (!find()) await host.ask(PersonalOffers.trigger, { triggerType });
  return find();
}
/** The arena has a way to more tokens only while there are some to buy. */
export async function findOffers(host: Host): Promise<void> {
  storesOf(host).isOfferAvailable.value = (await host.attempt(isOfferAvailable(host))) ?? false;
}

export async function showExtraTokensOffer(
  host: Host,
  transactionSourceType: TransactionSourceType,
  showImmediately = false,
  trigger = PLAY_TOGETHER_EXTRA_TOKENS_OFFER,
): Promise<void> {
  if (!(await seasonOf(host, playTogetherName))) return;
  for (const triggerType of triggersFor(trigger)) {
    const shown = await host.ask(PersonalOffers.triggerAndShow, {
      transactionSourceType,
      triggerType,
      offerTypes: ['RECHARGE'],
      showImmediately,
      cancelExisting: true,
    });
    if (hasPaid(shown)) host.publish(PlayTogetherEvents.offerPurchased);
    if (shown.is !== 'notShown') break;
  }
  await findOffers(host);
}
