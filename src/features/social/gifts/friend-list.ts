import type { FieldNode } from '../../../engine/input/field.ts';
import type { ListNode } from '../../../engine/input/list.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { setTrimmedText } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, label, optional, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { Watchable } from '../../../runtime/observable.ts';
import { type Cell, type FriendItem, type FriendSelection, friendSearch, gridOf } from './selection.ts';

const log = logger('FriendPickerPopup', Category.FEATURE);

const cellParts = {
  pick: optional(button('friendBtn')),
  avatar: optional(picture('avatar')),
  name: optional(label('nameTxt')),
  status: optional(states('friendStatus', 'free', 'chosen', 'sent')),
};
const scenes = {
  friend: sceneView('GiftCoupon/Popups/sceneFriendPickerItem.object', cellParts),
  separator: sceneView('GiftCoupon/Popups/sceneFriendPickerSeparator.object', cellParts),
  margin: sceneView('GiftCoupon/Popups/sceneFriendPickerMargin.object', cellParts),
  empty: sceneView('GiftCoupon/Popups/sceneFriendPickerMargin.object', cellParts),
};

export interface FriendList {
  /** Shows anew who is chosen. */
  refresh(): void;
  /** Only these, such as those whom the player has searched for. */
  show(friends: readonly FriendItem[]): void;
  /** A bubble at a friend who is one too many, until the next touch. */
  markAsOverLimit(text: string): void;
}

/** The grid of a popup in which the player chooses friends. `picked` hears of every tap. */
export function friendList(
  host: Host,
  into: ListNode,
  selection: FriendSelection,
  picked: (friend: FriendItem, isAllowed: boolean) => void,
): FriendList {
  let friends = selection.friends;
  let overLimitText = '';
  const closeTip = async (me: Host, node: SceneNode) => {
    await showTip(me, node, overLimitText);
    selection.markOverLimit(undefined);
  };
  const grid = rows(
    host,
    into,
    (cell: Cell) => scenes[cell.is],
    (view, cell, me) => {
      if (cell.is !== 'friend') return;
      const { friend } = cell;
      view.avatar!.picture = friend.avatar;
      setTrimmedText(view.name!, friend.name);
      view.status!.state = friend.isServed ? 'sent' : friend.isChecked ? 'chosen' : 'free';
      view.pick!.enabled = !friend.isServed;
      me.on(view.pick!.tapped, () => picked(friend, selection.check(friend, !friend.isChecked)));
      if (friend.isOverLimit) me.start((tip) => closeTip(tip, view.pick!));
    },
  );
  into.wheelSensitivity = 0.3;
  const refresh = () => grid.show(gridOf(friends));
  return {
    refresh,
    show(now) {
      friends = now;
      into.scroll = 0;
      refresh();
    },
    markAsOverLimit(text) {
      if (host.ended) return log.error('Method MarkAsOverLimit called, but CloseToken.IsCancellationRequested. return.');
      overLimitText = text;
      selection.markOverLimit(selection.overLimitFriend);
      refresh();
    },
  };
}

/** Whatever the player types leaves only the friends whose names begin so: of all, or of those in the open tab. */
export function searchFriends(host: Host, typed: FieldNode, list: FriendList, friends: Watchable<readonly FriendItem[]>): void {
  let find = friendSearch([]);
  const show = () => list.show(find(typed.text));
  host.on(typed.changed, show);
  friends.watch(host, (now) => ((find = friendSearch(now)), show()));
}
