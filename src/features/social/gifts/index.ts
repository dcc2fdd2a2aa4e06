/*
 * Answers the requests that other features make about gifts: collecting one or a whole group,
 * sending, and asking what may still be sent or collected. The GiftCoupons handlers are wrapped in
 * safely, which logs a failure and answers undefined, while the Gifts handlers let it reach
 * whoever asked. Collecting shows the player an error or a refusal, and after gift cards or a
 * known group it asks for fresh stats, the same model that the availability handlers read. Sending
 * through telling also publishes an event.
 */
import { feature } from '../../../framework/feature.ts';
import { orTellFailure } from '../../../framework/popups/busy.ts';
import { routeErrorPopup } from '../../../framework/toolkit/popups.ts';
import { Arrival } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Ended } from '../../../runtime/life.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { postProcess, type Sku } from '../../../store/rewards/api.ts';
import { PopupTests } from '../../diagnostics/developer-panel/api.ts';
import { GiftCoupons, Gifts } from './api.ts';
import {
  collectByToken,
  collectedOf,
  collectLinkedCoupon,
  explainRefusal,
  heldCoupons,
  type Refusal,
  unansweredGifts,
  unwrapCards,
} from './collect.ts';
import { type CouponGroup, type CouponType, type GiftCoupon, giftCoupons, isGiftCardType } from './coupons.ts';
import { testCollectLimitPopup, testFriendsPickerPopup } from './popup-tests.ts';
import { sendGifts, type SendGiftsRequest, showSendGiftsPopup } from './send-gifts.ts';
import { sendGiftCoupons } from './send.ts';
import { GiftCouponServer } from './server.ts';
import {
  buildCouponStats,
  getGroupCollectingAllowance,
  getSendingAllowance,
  getStatsModel,
  injectStatsModel,
  receiversOf,
} from './stats.ts';

const log = logger('GiftCouponSafeEbCommand', Category.FEATURE);

/** A failure is ours to log: whoever has asked goes on with the request's fallback. */
const safely =
  <A, R>(command: (host: Host, args: A) => Promise<R>) =>
  async (host: Host, args: A): Promise<R | undefined> => {
    try {
      // Without await a rejected promise would leave the function before the catch could see it.
      return await command(host, args);
    } catch (error) {
      // Ended passes through unlogged, so it is never turned into an undefined answer.
      if (error instanceof Ended) throw error;
      log.error('Exception occured', error);
      return undefined;
    }
  };

/** Friends are chosen, and the others hear of it. */
const telling =
  (send: (host: Host, request: SendGiftsRequest) => Promise<number>) =>
  async (host: Host, request: SendGiftsRequest): Promise<number> => {
    const count = await send(host, request);
    // When nobody was sent anything the count is 0, and no event goes out.
    if (count > 0) host.publish(Gifts.sent, { giftKind: request.giftKind });
    return count;
  };

/**
 * Tells the player, then throws the same error again, so the code after a catch with this handler
 * runs only on success. Once the host has ended there is no popup, but the error still goes on.
 */
const explainFailure = (host: Host) => async (error: unknown) => {
  if (!host.ended) await routeErrorPopup(host, error);
  throw error;
};

async function collectUserGift(host: Host, { token, type, withGiftBack }: { token: string; type: CouponType; withGiftBack: boolean }) {
  // Looked up before collecting, since the gift back needs the sender. If the list isn't known
  // yet, or lacks the token, the gift is still collected but nothing is sent back.
  const coupon = host.get(giftCoupons).isKnown ? host.get(giftCoupons).value.find((one) => one.token === token) : undefined;
  const collected = await collectByToken(host, token).catch(explainFailure(host));
  const { refusal, rewards } = collected;
  // Compared with undefined because 0 is a refusal too; a plain truth check would take it for
  // success.
  if (refusal !== undefined) {
    await explainRefusal(host, refusal);
    return { isCollectedSuccessfully: false, rewards };
  }
  // The gift is the player's, whatever becomes of the rest.
  if (isGiftCardType(type)) await host.attempt(getStatsModel(host, true)); // one less can be collected today
  if (withGiftBack && coupon) await host.attempt(sendGiftCoupons(host, { type, friendsIds: [coupon.senderSnId], isGiftBack: true }));
  return { isCollectedSuccessfully: true, rewards };
}

/** A server may have groups that we don't know. Their gifts come one by one, and the player reads why the first of them was refused. */
async function collectEach(host: Host, coupons: readonly GiftCoupon[]) {
  const collected = { collectedTokens: [] as string[], rewards: [] as Sku[], isUsedUp: false };
  let refused: Refusal | undefined;
  for (const { token } of coupons) {
    const answer = await orTellFailure(host, collectByToken(host, token), routeErrorPopup);
    // A failed request ends the loop, but the gifts collected before it are still returned.
    if (!answer) break;
    if (answer.refusal === undefined) collected.collectedTokens.push(token);
    // Keeps the first refusal, even 0: after undefined, 0 and 5 it holds 0, which || would have
    // replaced by 5.
    refused ??= answer.refusal;
    collected.rewards.push(...answer.rewards);
  }
  if (refused !== undefined) await explainRefusal(host, refused);
  return collected;
}

async function collectAllCoupons(host: Host, { group }: { group: CouponGroup }) {
  const session = host.get(Session);
  const held = heldCoupons(session).filter(({ groupId }) => groupId === group);
  if (group === 'UNKNOWN') return collectEach(host, held);
  // Marked before the request goes out, so the marks are there even if its answer gets lost.
  for (const { token } of held) session.get(unansweredGifts).add(token);
  const ask = async () => {
    try {
      const answer = await session.ask(GiftCouponServer.collectGroup, { groupId: group });
      // Asked again after a lost answer, the server has nothing left to pay.
      return answer.collectedTokens.length > 0 ? answer : await collectedOf(session, held);
    } catch (error) {
      // Only an unreachable server leaves it open whether the gifts were paid, so only then is it
      // checked which of the held ones were collected. Any other error is thrown as it came.
      const collected = error instanceof Unreachable ? await collectedOf(session, held) : undefined;
      // If the check finds nothing collected, the first error stands and the player gets to see
      // it.
      if (!collected?.collectedTokens.length) throw error;
      return collected;
    }
  };
  const collecting = async () => {
    const answer = await ask();
    // Goes by the tokens in the answer, not by all that were held: with three held and two
    // collected, the third stays as it is.
    unwrapCards(
      session,
      held.filter(({ token }) => answer.collectedTokens.includes(token)),
    );
    // Both updates start here, before the wallet is asked to confirm. They go through attempt and
    // the wallet doesn't, so a failing confirmation makes the whole collecting fail.
    const updates = [session.get(giftCoupons).refresh(), getStatsModel(session, true)].map((one) => session.attempt<unknown>(one));
    await Promise.all([session.get(wallet).confirm(), ...updates]);
    // True only when neither the server's answer nor the check after it names a collected token.
    return { ...answer, isUsedUp: answer.collectedTokens.length === 0 };
  };
  return host.wait(collecting(), ({ rewards }) => void postProcess(session, rewards)).catch(explainFailure(host));
}

export default feature({
  always: [
    answer(GiftCoupons, {
      collect: safely(collectUserGift),
      create: safely((host, args) => host.ask(GiftCouponServer.create, args)),
      showSendPopup: safely(telling(showSendGiftsPopup)),
      getSendingAvailability: safely(async (host, { type, forcedUpdate }) =>
        getSendingAllowance(await getStatsModel(host, forcedUpdate), type),
      ),
      getCollectingAvailability: safely(async (host, { type, forcedUpdate }) =>
        getGroupCollectingAllowance(await getStatsModel(host, forcedUpdate), type),
      ),
      getReceivers: safely(async (host, { type }) => receiversOf(await getStatsModel(host), type)),
      send: safely(sendGiftCoupons),
      collectAll: safely(collectAllCoupons),
      injectStats: safely(async (host, stats) => injectStatsModel(host, buildCouponStats(stats))),
    }),
    answer(Gifts, {
      // The count is dropped, so the asker learns only that sending is over. There is no safely
      // around it, so a failure rejects.
      openPopup: (host) =>
        telling(sendGifts)(host, { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS', forTrigger: true }).then(() => {}),
      send: telling(sendGifts),
    }),
    answer(Arrival, { processFirstCoupon: collectLinkedCoupon }),
    answer(PopupTests, { testCollectLimitPopup, testFriendsPickerPopup }),
  ],
  lobby: [collectLinkedCoupon],
});
