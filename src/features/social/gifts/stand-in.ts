/** The server's side of gifts: who sends them, how many a day, and that each is paid once. */

import { loyaltyShare } from '../../../offers/loyalty/stand-in.ts';
import { newId } from '../../../runtime/base/bytes.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { Bought, hears, LoggedIn } from '../../../stand-in/events.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { personWith, playerWith, shared, tell } from '../../../stand-in/people.ts';
import { keeps, type Person, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { deeds, residentWith, seeded } from '../../../stand-in/residents.ts';
import { sells } from '../../../stand-in/sales.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { days, hours, minutes, seasonal } from '../../../stand-in/time.ts';
import { makesGift } from '../../../store/payments/stand-in.ts';
import { giftRefusals, GiftServer, UserServer } from '../../../store/requests/api.ts';
import { givesAfterPurchase } from '../../account/settings/stand-in.ts';
import { invitedBy } from '../friends/stand-in.ts';
import { type CouponGroup, couponGroups, type CouponType, couponTypes, type GiftCoupon, GiftsChanged } from './coupons.ts';
import { GiftCouponServer } from './server.ts';

/** How many of a group may be sent and collected a day. */
const limits: readonly {
  readonly group: CouponGroup;
  readonly types: readonly CouponType[];
  readonly send: number;
  readonly collect: number;
}[] = [
  { group: 'FRIEND_GIFTS', types: ['USER_TO_USER_COINS'], send: 50, collect: 200 },
  { group: 'MYSTERY_GIFTS', types: ['MYSTERY_GIFT'], send: 5, collect: 20 },
  { group: 'CARD_GIFTS', types: ['GLIM_CARDS'], send: 5, collect: 20 },
  { group: 'GIFT_AFTER_PURCHASE', types: ['GIFT_AFTER_PURCHASE'], send: 0, collect: 3 },
];
const moreCards = 5;
const lastsFor = days(7);
const groupOf = (type: CouponType): CouponGroup => limits.find(({ types }) => types.includes(type))?.group ?? 'HOUSE_GIFTS';

interface Coupon {
  readonly token: string;
  readonly type: CouponType;
  readonly from: number;
  readonly items: readonly Item[];
  readonly sentAt: number;
}
export const giftsOf = keeps('gifts', () => ({
  count: 0,
  held: [] as Coupon[],
  /** Tokens that have been paid. */
  taken: [] as string[],
  /** Residents who will return a gift. */
  returning: [] as { readonly from: number; readonly at: number }[],
  /** What residents have done since then is still to come. */
  seenUntil: clock.now() - hours(9),
  loggedInAt: 0,
  /** Real players with whom gifts have been exchanged. */
  partners: [] as number[],
}));
const tokensKept = 500;
/** Links of the house that the player has followed, for good. */
const houseLinksOf = keeps('houseLinks', () => ({ followed: [] as string[] }));

const todayOf = seasonal('giftsToday', { days: 1 }, () => ({
  /** Who has got which gift. */
  sent: {} as Partial<Record<CouponType, string[]>>,
  collected: {} as Partial<Record<CouponType, number>>,
  moreCards: 0,
}));

const collectLimit = (player: Player, group: CouponGroup) =>
  (limits.find((one) => one.group === group)?.collect ?? Infinity) + (group === 'GIFT_AFTER_PURCHASE' ? todayOf(player).moreCards : 0);
const collectedOf = (player: Player, group: CouponGroup) =>
  Object.entries(todayOf(player).collected).reduce((sum, [type, count]) => sum + (groupOf(type as CouponType) === group ? count : 0), 0);

/** A mystery is decided when it is sent, so that nobody can try again. */
function contentOf(type: CouponType, player: Pick<Player, 'level'>, token: string): Item[] {
  if (type === 'GIFT_AFTER_PURCHASE') return [coinsWorthBets(player, 20)];
  if (type !== 'MYSTERY_GIFT') return [coinsWorthBets(player, 4)];
  const chance = seeded(token);
  return chance.chance(0.3) ? [item(SkuId.GEMS, chance.nextInRange(2, 6))] : [coinsWorthBets(player, chance.nextInRange(2, 20))];
}

/** The player hears of gifts that come while they play. */
export function giveTo(player: Player, type: CouponType, from: Readonly<Person>, sentAt = clock.now()): void {
  const gifts = giftsOf(player);
  const token = `${player.id}-${++gifts.count}`;
  const items = contentOf(type, player, token);
  gifts.held.unshift({ token, type, from: from.id, items, sentAt });
  if (sentAt >= gifts.loggedInAt) tellOfGift(player, from, type, items);
}
const tellOfGift = (player: Player, { name }: Readonly<Person>, typeId: CouponType, items: readonly Item[]) =>
  tell(
    player,
    GiftsChanged,
    { sender: name, typeId, quantity: typeId === 'MYSTERY_GIFT' ? 0 : (items[0]?.skuData.amount ?? 0) },
    { confirm: false },
  );
const tellOthers = (player: Player) => tell(player, GiftsChanged, { sender: '', typeId: 'UNKNOWN', quantity: 0 }, { confirm: false });

const residentGifts = [
  ['USER_TO_USER_COINS', 5],
  ['MYSTERY_GIFT', 2],
  ['GIFT_AFTER_PURCHASE', 1],
] as const;

/** What residents have given since the player last looked. */
function receive(player: Player): void {
  const gifts = giftsOf(player);
  const now = clock.now();
  const friends = invitedBy(player);
  for (const { id, by, at } of deeds(`gift to ${player.id}`, friends, { everyMs: hours(3), from: gifts.seenUntil, to: now, most: 12 }))
    giveTo(player, seeded(id).weighted(residentGifts), by, at);
  gifts.seenUntil = now;
  for (const { from, at } of gifts.returning) if (at <= now) giveTo(player, 'USER_TO_USER_COINS', personWith(from)!, at);
  gifts.returning = gifts.returning.filter(({ at }) => at > now);
  gifts.held = gifts.held.filter(({ sentAt }) => sentAt + lastsFor > now);
}
hears(LoggedIn, (player) => {
  giftsOf(player).loggedInAt = Infinity; // what has come meanwhile only waits
  receive(player);
  giftsOf(player).loggedInAt = clock.now();
});

function wireOf({ token, type, from, items, sentAt }: Coupon): Sent<GiftCoupon> {
  const [firstName = '', ...others] = (personWith(from)?.name ?? '').split(' ');
  return {
    groupId: groupOf(type),
    senderSnId: String(from),
    senderFirstName: firstName,
    senderLastName: others.join(' '),
    token,
    typeId: type,
    giftRewardType: type === 'MYSTERY_GIFT' ? 'MYSTERY' : 'COINS',
    quantity: type === 'MYSTERY_GIFT' ? 0 : (items[0]?.skuData.amount ?? 0),
    createdDate: sentAt,
    endsIn: sentAt + lastsFor - clock.now(),
  };
}

/** Links from the house; everybody may follow each once. */
const houseLinks: Readonly<Record<string, { readonly bets: number; readonly until: number }>> = {
  'HARBOUR-LIGHTS': { bets: 50, until: Infinity },
  'SUMMER-BREEZE': { bets: 50, until: Date.UTC(2025, 8, 1) },
};
/** Links that players have made. The first friend who follows one has it. */
const links = shared('giftLinks', () => ({ open: {} as Record<string, Coupon>, taken: [] as string[] }));

function pay(player: Player, { token, type, items }: Coupon): readonly Item[] {
  const gifts = giftsOf(player);
  gifts.held = gifts.held.filter((one) => one.token !== token);
  gifts.taken = [...gifts.taken, token].slice(-tokensKept);
  const { collected } = todayOf(player);
  collected[type] = (collected[type] ?? 0) + 1;
  return grant(player, items);
}

function checkLimit(player: Player, { type }: Coupon): void {
  const group = groupOf(type);
  if (collectedOf(player, group) >= collectLimit(player, group)) refuse(giftRefusals.LIMIT_EXCEEDED, 'No more of these today.');
}

function followLink(player: Player, token: string): readonly Item[] {
  const house = Object.hasOwn(houseLinks, token) ? houseLinks[token] : undefined;
  if (house) {
    if (clock.now() > house.until) refuse(giftRefusals.EXPIRED, `The link ${token} has ended.`);
    const { followed } = houseLinksOf(player);
    if (followed.includes(token)) refuse(giftRefusals.USED, 'The gift is collected.');
    followed.push(token);
    const items = [item(SkuId.COINS, Math.round(house.bets * usualBet(player) * (1 + loyaltyShare(player, 'GIFT'))))];
    return pay(player, { token, type: 'SYSTEM_TO_USER_COINS', from: 0, items, sentAt: 0 });
  }
  const { open, taken } = links();
  if (taken.includes(token)) refuse(giftRefusals.USED, 'Somebody has it already.');
  const coupon = Object.hasOwn(open, token) ? open[token]! : refuse(giftRefusals.FOREIGN, 'This gift is for somebody else.');
  if (coupon.from === player.id) refuse(giftRefusals.FOREIGN, 'It is for a friend.');
  checkLimit(player, coupon);
  delete open[token];
  links().taken = [...taken, token].slice(-tokensKept);
  return pay(player, coupon);
}

function collect(player: Player, token: string): readonly Item[] {
  const { held, taken, count } = giftsOf(player);
  const coupon = held.find((one) => one.token === token);
  if (coupon) {
    if (coupon.sentAt + lastsFor <= clock.now()) refuse(giftRefusals.EXPIRED, 'The gift is too old.');
    checkLimit(player, coupon);
    return pay(player, coupon);
  }
  if (taken.includes(token)) refuse(giftRefusals.USED, 'The gift is collected.');
  const [owner, number] = token.split('-');
  if (Number(owner) === player.id && Number(number) <= count) refuse(giftRefusals.EXPIRED, 'The gift is gone.');
  return followLink(player, token);
}

/** One sum of coins in place of two hundred. */
function merged(items: readonly Item[]): Item[] {
  const sums = new Map<string, number>();
  for (const { skuId, skuData } of items) sums.set(skuId, (sums.get(skuId) ?? 0) + (skuData.amount ?? 1));
  return Array.from(sums, ([skuId, amount]) => item(skuId, amount));
}

function collectSome(player: Player, isWanted: (group: CouponGroup) => boolean) {
  receive(player);
  const paid = giftsOf(player).held.filter(({ type }) => isWanted(groupOf(type)));
  const items: Item[] = [];
  const collectedTokens: string[] = [];
  for (const coupon of paid) {
    const group = groupOf(coupon.type);
    if (collectedOf(player, group) >= collectLimit(player, group)) continue;
    items.push(...pay(player, coupon));
    collectedTokens.push(coupon.token);
  }
  if (collectedTokens.length > 0) tellOthers(player);
  return { collectedTokens, rewards: merged(items) };
}

/** Cards go from album to album; here they only count. */
export const noteCardsSent = (player: Player, friendId: string): void => void (todayOf(player).sent.GLIM_CARDS ??= []).push(friendId);

/** A guest who has never played could otherwise feed somebody with gifts that are worth what the receiver plays for. */
const mayGet = (from: Player, id: number) =>
  residentWith(id) !== undefined || ((from.level > 1 || giftsOf(from).partners.includes(id)) && personWith(id) !== undefined);

function send(player: Player, type: CouponType, asked: readonly string[]): string[] {
  const ids = [...new Set(asked.map((id) => String(Number(id))))]; // "07" is nobody else than "7"
  const limit = limits.find(({ types }) => types.includes(type))?.send ?? 0;
  const { sent } = todayOf(player);
  const served = (sent[type] ??= []);
  const receivers = ids
    .filter((id) => Number(id) !== player.id && !served.includes(id) && mayGet(player, Number(id)))
    .slice(0, limit - served.length);
  served.push(...receivers);
  for (const id of receivers.map(Number)) {
    const friend = playerWith(id);
    const me = { id: player.id, name: player.name, avatar: player.avatar, level: player.level };
    if (friend) {
      giveTo(friend, type, me);
      for (const [one, other] of [
        [player, friend],
        [friend, player],
      ] as const)
        giftsOf(one).partners = [...new Set([other.id, ...giftsOf(one).partners])].slice(0, 50);
    } else if (residentWith(id) && seeded('returns', id, player.id, sent[type]!.length).chance(0.6))
      giftsOf(player).returning.push({ from: id, at: clock.now() + minutes(1 + (id % 9)) });
  }
  return receivers;
}

hears(Bought, (player, { currency }) => {
  if (currency !== 'MONEY' || !givesAfterPurchase(player)) return;
  for (const id of giftsOf(player).partners) {
    const friend = playerWith(id);
    if (friend) giveTo(friend, 'GIFT_AFTER_PURCHASE', player);
  }
});

grants(SkuId.GIFT_CARDS_CAP, (player) => void (todayOf(player).moreCards += moreCards));
sells('GIFT_CARDS_CAP', [{ cost: 15, currency: 'GEMS', items: [item(SkuId.GIFT_CARDS_CAP, moreCards)] }]);

const { stats } = UserServer;
const { collect: collectOne, list, send: sendSome, collectAll } = GiftServer;

export const giftStandIn = {
  ...standIn(
    { stats },
    {
      stats(player) {
        const { season, sent, collected } = todayOf(player);
        return {
          millisToReset: season.endsAt - clock.now(),
          dailyStats: limits.map(({ group, types, send: sendLimit }) => ({
            groupId: couponGroups[group],
            sendLimit,
            collectLimit: collectLimit(player, group),
            types: types.map((type) => ({
              typeId: couponTypes[type],
              sent: sent[type]?.length ?? 0,
              collected: collected[type] ?? 0,
              receivers: sent[type] ?? [],
            })),
          })),
        };
      },
    },
  ),
  ...standIn(
    { collectOne, list, sendSome, collectAll },
    {
      list(player) {
        receive(player);
        return { data: giftsOf(player).held.map(wireOf) };
      },
      collectOne(player, { token }) {
        const rewards = collect(player, token);
        tellOthers(player); // it may be open in another window
        return { rewards, multiplier: Object.hasOwn(houseLinks, token) ? 1 + loyaltyShare(player, 'GIFT') : 1 };
      },
      sendSome(player, { typeId, receiver }) {
        const type = (Object.keys(couponTypes) as CouponType[]).find((name) => couponTypes[name] === typeId);
        return { receivers: send(player, type ?? 'UNKNOWN', [...new Set(receiver.split(',').filter(Boolean))]) };
      },
      collectAll: (player) => collectSome(player, () => true),
    },
  ),
  ...standIn(GiftCouponServer, {
    create(player, { evidenceToken }) {
      if (!makesGift(player, evidenceToken)) refuse(403, 'Nothing has been bought with this.');
      const token = newId();
      const coupon = {
        token,
        type: 'GIFT_AFTER_PURCHASE',
        from: player.id,
        items: contentOf('GIFT_AFTER_PURCHASE', player, token),
        sentAt: clock.now(),
      } as const;
      links().open[token] = coupon;
      return wireOf(coupon);
    },
    collectGroup: (player, { groupId }) => collectSome(player, (group) => group === groupId),
  }),
};
