import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, counted, field, holder, label, list, toggle } from '../../../framework/views/view.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import type { CouponType } from './coupons.ts';
import { friendList, searchFriends } from './friend-list.ts';
import { type FriendItem, FriendSelection } from './selection.ts';

interface SendGiftsPopupViewModel {
  readonly friends: readonly FriendItem[];
  readonly sendingCouponType: CouponType;
  /** `Select`: one friend is chosen, and something else follows. */
  readonly sendBtnType?: 'Send' | 'Select';
  /** To friends who have given something themselves. */
  readonly isGiftBack?: boolean;
  readonly isSelectAllChecked?: boolean;
  readonly selectionLimit?: number;
}

/** The player chooses friends for a gift coupon. Answers with them. */
export const SendGiftsPopup = popup(
  'GiftCoupon/Popups/sceneSendGiftsPopup@.object',
  {
    popup: holder('sendGiftsPopup'),
    title: label('titleTxt'),
    close: counted(closes('closeBtn', 'CLOSE')),
    send: counted(button('sendBtn')),
    select: counted(button('selectBtn')),
    selectAllRow: holder('selectAllHolder'),
    selectAll: toggle('selectAllBtn'),
    search: field('searchTxt'),
    friends: list('friendsHolder'),
    limit: label('limitTxt'),
    limitTitle: holder('limitTitleHolder'),
    onlyOne: holder('onlyOneFriendTxt'),
    chosen: label('selectedTxt'),
  },
  (view, model: SendGiftsPopupViewModel, host): Promise<readonly FriendItem[]> => {
    const { friends, sendBtnType = 'Send', isGiftBack = false, isSelectAllChecked = true, selectionLimit = 0 } = model;
    const isSingle = sendBtnType === 'Select';
    const selection = new FriendSelection(friends, selectionLimit, isSingle);
    view.title.text = words(host, isSingle ? 'gifts_choose_title' : isGiftBack ? 'gifts_thank_title' : 'gifts_send_title');
    view.search.hint = words(host, 'gifts_search');
    view.limit.text = words(host, isSingle || selectionLimit === 1 ? 'gifts_onlyOne' : 'gifts_limit', selectionLimit);
    view.onlyOne.visible = isSingle;
    view.limitTitle.hidden = !isSingle;
    view.selectAllRow.hidden = isSingle;
    view.send.visible = !isSingle;
    view.select.visible = isSingle;
    stayAboveKeyboard(host, view.popup, view.search);

    const showChoice = () => {
      const { selectedFriendsCount: count } = selection;
      view.chosen.text = words(host, 'gifts_chosen', count);
      view.send.enabled = view.select.enabled = count > 0;
      view.selectAll.checked = count > 0 && count >= Math.min(selectionLimit, friends.filter(({ isServed }) => !isServed).length);
    };
    const shown = friendList(host, view.friends, selection, (_, isAllowed) => {
      showChoice();
      if (isAllowed) shown.refresh();
      else shown.markAsOverLimit(words(host, 'tooltipTxtYouCanSendOnly50CoinGiftsAtOnceText', selectionLimit));
    });
    searchFriends(host, view.search, shown, new Observable(friends));
    if (isSelectAllChecked && !isSingle) selection.selectAllowedMaximum();
    host.on(view.selectAll.changed, (isChecked) => {
      if (isChecked) selection.selectAllowedMaximum();
      else selection.uncheckAll();
      showChoice();
      shown.refresh();
    });
    showChoice();
    shown.refresh();
    return host.choice({ send: view.send.tapped, select: view.select.tapped }).then(() => selection.chosen);
  },
  { showing: { replaces: true } },
);
