/** From the wish to send gifts to friends who have them. */

import { busy } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { closes } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { IFullscreenService } from '../../../shell/fullscreen.ts';
import { Account, connectablePlatforms } from '../../account/account/api.ts';
import type { CouponGroup, CouponType, GiftCoupon } from './coupons.ts';
import { FriendPickerAction, FriendPickerPopup } from './friend-picker.ts';
import { FriendItem } from './selection.ts';
import { type ChosenCard, sendCards } from './send-cards.ts';
import { SendGiftsPopup } from './send-gifts-popup.ts';
import { avatarOf, canSendGiftTo, loadFriends, sendGiftCoupons } from './send.ts';
import { type CouponStatsModel, getSendingAllowance, getSendLimit, getSentStatus, getStatsModel, receiversOf } from './stats.ts';

const log = logger('SendGiftsController', Category.FEATURE | Category.API);

/** What has become of a popup that the game has opened by itself. */
const tellTriggered = (host: Host, what: string, action?: string) =>
  logEvent(host, `TRIGGERED_POPUP_${what}`, { popup_type: '1', ...(action && { action }), funnel: 'triggered_popup' });

type Sender = Pick<GiftCoupon, 'senderSnId' | 'senderFirstName' | 'senderLastName'>;

export interface SendGiftsRequest {
  readonly giftKind: CouponType;
  readonly groupKind: CouponGroup;
  /** Friends to thank; without them the player chooses among all. */
  readonly giftsBack?: readonly Sender[];
  /** The one that the player wants to give away. They may add others, or take it back. */
  readonly card?: ChosenCard | undefined;
  /** Something has opened it, and not the player. */
  readonly forTrigger?: boolean;
}

/** So many coin gifts go out at once. */
const mostAtOnce = 50;

export const AlreadySentPopup = popup(
  'GiftCoupon/Popups/sceneAlreadySent@.object',
  { ...timerParts, ok: closes('okBtn', 'OK'), close: closes('closeBtn', 'CLOSE') },
  (view, { resetAt }: Pick<CouponStatsModel, 'resetAt'>, host) => showTimer(host, view, resetAt),
  { until: ({ resetAt }) => resetAt || Infinity }, // 0 where the server doesn't say
);

/** They are ordered by their first names, and have not got one of the kind today. */
async function loadFriendsForGiftBack(host: Host, { giftKind, giftsBack = [] }: SendGiftsRequest): Promise<FriendItem[]> {
  log.info('Loading friends for gifts back.');
  const senders = new Map(giftsBack.map((sender) => [sender.senderSnId, sender]));
  const mayReceive = await Promise.all([...senders.keys()].map((id) => canSendGiftTo(host, giftKind, id)));
  return [...senders.values()]
    .filter((_, i) => mayReceive[i])
    .sort((a, b) => a.senderFirstName.localeCompare(b.senderFirstName))
    .map(
      ({ senderSnId: id, senderFirstName: firstName, senderLastName: lastName }) =>
        new FriendItem({ id, firstName, lastName, avatar: avatarOf(host, id) }),
    );
}

async function friendItems(host: Host, stats: CouponStatsModel, request: SendGiftsRequest): Promise<FriendItem[]> {
  if (request.giftsBack) return loadFriendsForGiftBack(host, request);
  const served = receiversOf(stats, request.giftKind);
  return (await loadFriends(host)).map((friend) => new FriendItem(friend, served.has(friend.id)));
}

/** Nothing can be sent. A player who has asked for it is told when they can send again. */
async function showPopupSendGiftsImpression(host: Host, stats: CouponStatsModel, forTrigger: boolean): Promise<void> {
  if (forTrigger) tellTriggered(host, 'IMPRESSION_FAIL');
  else await host.show(AlreadySentPopup, stats);
}

async function thankForSending(host: Host, count: number): Promise<void> {
  const texts = { title: words(host, 'gifts_sent_title'), lines: [words(host, 'gifts_sent_line', count)] };
  await host.show(GenericPopup, { ...texts, buttons: [words(host, 'popups_btnName_Ok')], picture: 'ui/gift' });
}

/** Answers how many friends have got one. */
async function processGifts(
  host: Host,
  { giftKind, giftsBack, forTrigger }: SendGiftsRequest,
  friends: readonly FriendItem[],
): Promise<number> {
  const fullscreen = host.scope.find(IFullscreenService);
  if (fullscreen?.isOn) fullscreen.toggleFullScreenMode(); // the social network's own dialog would open behind it
  const sending = { type: giftKind, friendsIds: friends.map(({ id }) => id), isGiftBack: giftsBack !== undefined };
  const receivers = await busy(host, (me) => sendGiftCoupons(me, sending));
  if (!receivers) return 0;
  if (forTrigger) tellTriggered(host, 'ACTION_COMPLETED', '2');
  if (receivers.length > 0) await thankForSending(host, receivers.length);
  return receivers.length;
}

/** Who may get one today, or nothing after the player has been told why nobody can. */
async function prepare(host: Host, request: SendGiftsRequest) {
  const ready = await busy(host, async (me) => {
    const stats = await getStatsModel(me, true);
    return { stats, friends: await friendItems(me, stats, request) };
  });
  if (!ready) return undefined;
  const sentGiftsTodayAllowed = getSendingAllowance(ready.stats, request.giftKind);
  if (sentGiftsTodayAllowed > 0) return { ...ready, sentGiftsTodayAllowed };
  await showPopupSendGiftsImpression(host, ready.stats, request.forTrigger ?? false);
  return undefined;
}

async function explainGifts(host: Host): Promise<void> {
  const lines = ['gifts_details_send', 'gifts_details_limit'].map((key) => words(host, key));
  await host.show(GenericPopup, {
    title: words(host, 'gifts_details_title'),
    lines,
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });
}

/** The friend picker: mystery gifts for several friends, or cards for one. Answers how many were sent. */
export async function sendGifts(host: Host, request: SendGiftsRequest): Promise<number> {
  const ready = await prepare(host, request);
  if (!ready) return 0;
  const { stats, friends, sentGiftsTodayAllowed } = ready;
  if (request.giftsBack && friends.length === 0) return 0;
  if (request.forTrigger) tellTriggered(host, 'IMPRESSION_SUCCESS');
  const isForCards = request.giftKind === 'GLIM_CARDS';
  const limits = request.giftsBack
    ? { alreadySent: 0, availableAmount: Math.min(friends.length, sentGiftsTodayAllowed), selectAll: true }
    : {
        alreadySent: getSentStatus(stats, request.giftKind),
        availableAmount: isForCards ? getSendLimit(stats, request.giftKind) : sentGiftsTodayAllowed,
      };
  const chosen = await host.show(FriendPickerPopup, { mode: isForCards ? 'collectiblesGifts' : 'mysteryGifts', friends, ...limits });
  if (Array.isArray(chosen)) return isForCards ? sendCards(host, chosen[0], request.card) : processGifts(host, request, chosen);
  if (chosen === FriendPickerAction.OPEN_DETAILS) {
    await explainGifts(host);
    return sendGifts(host, request);
  }
  if (chosen === FriendPickerAction.CONNECT) await host.ask(Account.open);
  else if (request.forTrigger) tellTriggered(host, 'ACTION_CANCEL', '0');
  return 0;
}

/** The popup for gift coupons. Cards go to one friend, coins to as many as the day allows. Answers how many were sent. */
export async function showSendGiftsPopup(host: Host, request: SendGiftsRequest): Promise<number> {
  const ready = await prepare(host, request);
  if (!ready) return 0;
  const { friends, sentGiftsTodayAllowed } = ready;
  if (friends.length === 0) {
    // Those who are to be thanked have their gift already.
    if (!request.giftsBack) await offerFriends(host);
    return 0;
  }
  const isForCards = request.giftKind === 'GLIM_CARDS';
  const chosen = await host.show(SendGiftsPopup, {
    friends,
    sendingCouponType: request.giftKind,
    sendBtnType: isForCards ? 'Select' : 'Send',
    isGiftBack: request.giftsBack !== undefined,
    selectionLimit: isForCards ? 1 : Math.min(mostAtOnce, sentGiftsTodayAllowed),
  });
  if (!Array.isArray(chosen) || chosen.length === 0) return 0;
  return isForCards ? sendCards(host, chosen[0], request.card) : processGifts(host, request, chosen);
}

/** A player without friends is shown how to find some. */
async function offerFriends(host: Host): Promise<void> {
  const mayConnect = connectablePlatforms(host).length > 0;
  const chosen = await host.show(GenericPopup, {
    title: words(host, 'gifts_nobody_title'),
    lines: [words(host, 'gifts_nobody_line')],
    buttons: mayConnect ? [words(host, 'gifts_connect'), words(host, 'gifts_later')] : [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });
  if (mayConnect && chosen === 'FIRST_BUTTON') await host.ask(Account.open);
}
