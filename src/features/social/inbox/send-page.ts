import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, counted, label, sceneView, states } from '../../../framework/views/view.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { GlimCards } from '../../albums/glim-cards/api.ts';
import { GiftCoupons, Gifts } from '../gifts/api.ts';

const SendItem = sceneView('PlayersProfile/Popup/Inbox/sceneSendItem@.object', {
  icon: states('sendItemIcon', 'COINS', 'MYSTERY_BOX', 'GLIM_CARDS'),
  title: label('titleTxt'),
  subTitle: label('subTitleTxt'),
  send: counted(button('sendBtn')),
});

const kinds = {
  COINS: { giftKind: 'USER_TO_USER_COINS', groupKind: 'FRIEND_GIFTS', popup: GiftCoupons.showSendPopup },
  MYSTERY_BOX: { giftKind: 'MYSTERY_GIFT', groupKind: 'MYSTERY_GIFTS', popup: Gifts.send },
  GLIM_CARDS: { giftKind: 'GLIM_CARDS', groupKind: 'CARD_GIFTS', popup: GiftCoupons.showSendPopup },
} as const;
type InboxSendItemType = keyof typeof kinds;

/** What the player can send to friends, one below the other. Cards need their albums. */
export async function sendPage(host: Host, into: SceneNode): Promise<void> {
  const offered = (Object.keys(kinds) as InboxSendItemType[]).filter(
    (type) => type !== 'GLIM_CARDS' || isServed(host, GlimCards.cardsToGive),
  );
  const items = rows(host, into, SendItem, async (view, { id }: { id: InboxSendItemType }, me) => {
    view.icon.state = id;
    view.title.text = words(me, `inbox_send_${id}`);
    view.subTitle.text = words(me, `inbox_sendLine_${id}`);
    const left = await me.ask(GiftCoupons.getSendingAvailability, { type: kinds[id].giftKind });
    view.subTitle.text = words(me, 'inbox_sendLeft', left);
  });
  const show = () => items.show(offered.map((id) => ({ id })));
  host.on(items.tapped, async ([, { id }]) => {
    const { giftKind, groupKind, popup } = kinds[id];
    await host.ask(popup, { giftKind, groupKind });
    show();
  });
  show();
}
