/** What the player does in the open inbox. It belongs to the inbox, since rows and whole groups go when they are empty. */

import { SceneNode } from '../../../engine/nodes/node.ts';
import { middleIn } from '../../../framework/motion/motion.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { newId } from '../../../runtime/base/bytes.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { buy, DEFAULT_OFFER_TRIGGER } from '../../../store/api.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { playOf, type UserBonus, userBonuses } from '../../../store/user-bonuses/api.ts';
import { GiftCoupons, Gifts } from '../gifts/api.ts';
import { collectGroup, collectWithAnimation, proceedGiftCollection } from './collecting.ts';
import { checkGroupCollectingAllowance, type InboxGroupModel, type InboxInnerItemViewModel } from './groups.ts';
import type { InboxItem } from './items.ts';

export interface InboxVisit {
  readonly host: Host;
  /** Items whose collection has started. */
  readonly inProcess: Set<string>;
  readonly refresh: () => void;
  /** The player goes to a machine, where their bonus is played. */
  readonly leave: (machineId: number) => void;
}

/** Nobody can tap these again, whatever else happens to the rows meanwhile. `from` is where the node has been. */
async function collecting(
  { host, inProcess, refresh }: InboxVisit,
  items: readonly { readonly id: string }[],
  node: SceneNode,
  work: (me: Host, from: SceneNode) => Promise<unknown>,
): Promise<void> {
  const { flights } = host.get(Screen);
  const from = Object.assign(new SceneNode(flights.game), middleIn(flights, node));
  for (const { id } of items) inProcess.add(id);
  refresh();
  try {
    await host.run(async (me) => {
      flights.add(me.own(from));
      await work(me, from);
    });
  } finally {
    for (const { id } of items) inProcess.delete(id);
    if (!host.ended) refresh();
  }
}

export async function collectItem(
  visit: InboxVisit,
  { id, data }: InboxInnerItemViewModel,
  node: SceneNode,
  withGiftBack: boolean,
): Promise<void> {
  if (visit.inProcess.has(id)) return;
  const play = data.dataSourceType === 'BONUS' && playOf(visit.host, data.bonus);
  if (play) return playItem(visit, data.bonus, id, node, play);
  await collecting(visit, [{ id }], node, async (host, from) => {
    const { collected } = await collectWithAnimation(host, from, async () => {
      const { isCollected, rewards } = await proceedGiftCollection(host, data);
      return { collected: isCollected ? [data] : [], rewards };
    });
    // A friend gets something back only for what has really come.
    if (withGiftBack && collected.length > 0 && data.dataSourceType === 'COUPON')
      await host.ask(GiftCoupons.send, { type: data.typeId, friendsIds: [data.senderSnId], isGiftBack: false });
  });
}

/** Its feature plays it. What it wins, the feature shows. */
async function playItem(
  visit: InboxVisit,
  bonus: UserBonus,
  id: string,
  node: SceneNode,
  play: NonNullable<ReturnType<typeof playOf>>,
): Promise<void> {
  let machineId: number | undefined;
  await collecting(visit, [{ id }], node, async (host) => {
    const played = await play(host, bonus);
    if (typeof played === 'object') ({ machineId } = played);
    if (played) await host.attempt(host.get(userBonuses).refresh());
  });
  if (machineId !== undefined) visit.leave(machineId);
}

export async function collectAll(visit: InboxVisit, group: InboxGroupModel, node: SceneNode): Promise<void> {
  const { host } = visit;
  let collected: readonly InboxItem[] = [];
  let isUsedUp: boolean | undefined;
  await collecting(visit, group.items, node, async (me, from) => {
    ({ collected, isUsedUp } = await collectWithAnimation(me, from, () => collectGroup(me, group)));
  });
  if (collected.length > 0) await offerGiftsBack(host, collected);
  else if (isUsedUp) await tellOfLimit(host);
}

/** Friends who have given something may get the same, in one go. */
async function offerGiftsBack(host: Host, collected: readonly InboxItem[]): Promise<void> {
  const giftsBack = collected.flatMap((item) => (item.dataSourceType === 'COUPON' ? item : []));
  const giftKind = giftsBack[0]?.typeId;
  if (giftKind !== 'USER_TO_USER_COINS' && giftKind !== 'MYSTERY_GIFT') return;
  if ((await host.ask(GiftCoupons.getSendingAvailability, { type: giftKind })) === 0) return;
  if (giftKind === 'MYSTERY_GIFT') await host.ask(Gifts.send, { giftKind, groupKind: 'MYSTERY_GIFTS', giftsBack });
  else await host.ask(GiftCoupons.showSendPopup, { giftKind, groupKind: 'FRIEND_GIFTS', giftsBack });
}

const tellOfLimit = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'popups_title_SorryEMark'),
    lines: [words(host, 'inbox_limit')],
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });

/** Sells the right to collect more gift cards today. */
export async function purchaseGiftCardsCap({ host, refresh }: InboxVisit, { type, inboxExtendGiftsModel }: InboxGroupModel): Promise<void> {
  if (!inboxExtendGiftsModel) return;
  const { outcome, payment } = await buy(host, inboxExtendGiftsModel, {
    source: 'GIFT_CARDS_CAP',
    refill: { GEMS: DEFAULT_OFFER_TRIGGER },
  });
  if (outcome !== 'delivered') return;
  const left = await checkGroupCollectingAllowance(host, type, true);
  logEvent(host, 'EXTEND_GIFT_CARDS', {
    guid: newId(),
    first_action_timestamp: clock.now(),
    action_description: 'PURCHASE',
    transaction_id: payment?.extra.transactionId ?? '',
    gemsbalance: host.get(secondCurrencies).getCurrencyBalance('GEMS'),
    gems_offer_revenue: payment?.extra.cost ?? 0,
    extra_gift_cards_offer: inboxExtendGiftsModel.optionId,
    gift_cards_left: left ?? 0,
  });
  refresh();
}
