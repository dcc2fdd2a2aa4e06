/** Sends gifts, and knows to whom. */

import { IGameSession } from '../../../net/session.ts';
import { socialUserCache } from '../../../net/social.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { lenient, list, maybe, text } from '../../../runtime/record.ts';
import { logEvent, Unreachable } from '../../../runtime/server.ts';
import { sendGift } from '../../../store/requests/api.ts';
import { type Friend, friendsCache, getSocialUserAvatar } from '../friends/api.ts';
import { type CouponType, couponTypes } from './coupons.ts';
import type { Receiver } from './selection.ts';
import { getSendingAllowance, getStatsModel, receiversOf } from './stats.ts';

/** By which the server finds a friend: not all of them come from the social network. */
const idOf = ({ snId, userId }: Friend) => snId || String(userId);

/** The same for somebody whom only the game's own number names. */
export async function giftIdOf(host: Host, userId: string): Promise<string> {
  const friends = (await host.attempt(host.ask(friendsCache))) ?? [];
  const friend = friends.find((one) => String(one.userId) === userId);
  return friend ? idOf(friend) : userId;
}

function receiverOf(friend: Friend): Receiver {
  const [firstName = '', ...others] = friend.name.split(' ');
  return { id: idOf(friend), firstName, lastName: others.join(' '), avatar: friend.avatarUrl };
}

/** As they are now: somebody may have begun to play a minute ago. */
export const loadFriends = async (host: Host): Promise<Receiver[]> => (await host.wait(host.get(friendsCache).refresh())).map(receiverOf);

/** Of a friend, or of anybody else on the player's social network. Empty where there is none. */
export function avatarOf(host: Host, id: string): string {
  const friends = host.get(friendsCache);
  const friend = friends.isKnown ? friends.value.find((one) => idOf(one) === id) : undefined;
  return friend?.avatarUrl || (host.scope.find(IGameSession)?.loginMode.hasSocialProfile ? getSocialUserAvatar(host, id) : '');
}

/** Whether a friend can get one more gift of this kind today. */
export async function canSendGiftTo(host: Host, type: CouponType, id: string): Promise<boolean> {
  const stats = await getStatsModel(host);
  return getSendingAllowance(stats, type) > 0 && !receiversOf(stats, type).has(id);
}

/** A server that names nobody has served all. */
const sentIn = lenient({ receivers: maybe(list(text)) });

/** Answers who has got one. It belongs to the session, so a screen that closes doesn't stop it. */
export async function sendGiftCoupons(
  host: Host,
  { type, friendsIds, isGiftBack = false }: { type: CouponType; friendsIds: readonly string[]; isGiftBack?: boolean },
): Promise<readonly string[]> {
  if (friendsIds.length === 0) return [];
  const session = host.get(Session);
  const send = async () => {
    try {
      const answer = await sendGift(session, couponTypes[type], session.get(socialUserCache).value, friendsIds);
      return sentIn(answer, 'sendGift')?.receivers ?? friendsIds;
    } catch (error) {
      if (!(error instanceof Unreachable)) throw error;
      // Only the answer may have got lost: nobody is asked for who has one already, so these have it by now.
      const served = receiversOf(await getStatsModel(session, true), type);
      const receivers = friendsIds.filter((id) => served.has(id));
      if (receivers.length === 0) throw error;
      return receivers;
    }
  };
  const sending = async () => {
    const receivers = await send();
    const event = { gift_type: type, amount: receivers.length, is_gift_back: isGiftBack };
    logEvent(session, 'GIFTS_SENT', event);
    await session.attempt(getStatsModel(session, true)); // the gifts are sent all the same
    return receivers;
  };
  return host.wait(sending());
}
