import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { chooseTab } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, field, holder, label, list, progress, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { mapped } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type FriendList, friendList, searchFriends } from './friend-list.ts';
import { type FriendItem, FriendSelection } from './selection.ts';

/** What the player may do where there is nobody to choose. */
export const FriendPickerAction = { CONNECT: 'Connect', OPEN_DETAILS: 'OpenDetails' } as const;

const parts = {
  popup: holder('friendPickerPopup'),
  title: label('titleTxt'),
  close: counted(closes('closeBtn', 'CLOSE')),
  connect: counted(closes('connectBtn', FriendPickerAction.CONNECT)),
  details: counted(closes('infoBtn', FriendPickerAction.OPEN_DETAILS)),
  content: states('pickerContent', 'friends', 'nobody'),
  tabs: holder('tabs'),
  search: field('bigSearchTxt'),
  friends: list('friendsHolder'),
  limit: label('limitTxt'),
  amount: label('giftsAmountTxt'),
  progressHolder: holder('progressHolder'),
  progress: progress('sentProgress'),
  bigSend: counted(button('bigSendBtn')),
  bigSendName: label('bigSendTxt'),
  smallSend: counted(button('smallSendBtn')),
  smallSendName: label('smallSendTxt'),
};

interface Allowance {
  /** How many may still be sent today; of cards, how many a day. */
  readonly availableAmount: number;
  /** How many have been sent. */
  readonly alreadySent: number;
}

/** What differs by the kind of gift. */
interface Mode {
  readonly title: string;
  readonly button: string;
  readonly limitOf: (allowance: Allowance) => number;
  /** How many a day, sent ones among them. */
  readonly perDay: (allowance: Allowance) => number;
  readonly limitText: (host: Host, allowance: Allowance) => string;
  readonly overLimit: (host: Host, allowance: Allowance, list: FriendList) => void;
}
const tellOverLimit =
  (key: string): Mode['overLimit'] =>
  (host, { availableAmount }, shown) =>
    shown.markAsOverLimit(words(host, key, availableAmount));

const sentAndFree: Mode['perDay'] = ({ availableAmount, alreadySent }) => availableAmount + alreadySent;

const modes = {
  mysteryGifts: {
    title: 'gifts_mystery_title',
    button: 'gifts_send',
    limitOf: ({ availableAmount }) => availableAmount,
    perDay: sentAndFree,
    limitText: (host, { availableAmount }) => words(host, 'mysteryGifts_PerDay_LimitMessage', availableAmount),
    overLimit: tellOverLimit('gifts_mystery_overLimit'),
  },
  /** One friend gets cards. */
  collectiblesGifts: {
    title: 'gifts_cards_title',
    button: 'popups_btnName_SelectCard',
    limitOf: ({ availableAmount, alreadySent }) => (availableAmount - alreadySent > 0 ? 1 : 0),
    perDay: ({ availableAmount }) => availableAmount,
    limitText: (host) => words(host, 'glimCards_PerDay_LimitMessage'),
    overLimit: tellOverLimit('gifts_cards_overLimit'),
  },
  invitations: {
    title: 'gifts_invite_title',
    button: 'gifts_invite',
    limitOf: ({ availableAmount }) => availableAmount,
    perDay: sentAndFree,
    limitText: (host, { availableAmount }) => words(host, availableAmount === 1 ? 'gifts_onlyOne' : 'gifts_limit', availableAmount),
    overLimit: tellOverLimit('gifts_mystery_overLimit'),
  },
} satisfies Record<string, Mode>;

interface FriendPickerData extends Allowance {
  readonly mode: keyof typeof modes;
  readonly friends: readonly FriendItem[];
  /** The allowed maximum is chosen from the start. */
  readonly selectAll?: boolean;
}

/** While the day's progress is shown there is room for the large button only. */
function updateProcessButtonState(view: View<typeof parts>, isSomeoneChosen: boolean): void {
  const isProgressShown = view.progressHolder.visible;
  view.bigSend.visible = isProgressShown;
  view.smallSend.visible = !isProgressShown;
  view.bigSend.enabled = view.smallSend.enabled = isSomeoneChosen;
}

/** The player chooses friends, as many as the day allows. Answers with them, or with what else they want to do. */
export const FriendPickerPopup = popup(
  'Popups/FriendPickerPopup/sceneFriendPickerPopup@.object',
  parts,
  (view, { mode: name, friends, selectAll = false, ...allowance }: FriendPickerData, host): Promise<readonly FriendItem[]> => {
    const mode: Mode = modes[name];
    const selection = new FriendSelection(friends, mode.limitOf(allowance));
    view.title.text = words(host, mode.title);
    view.bigSendName.text = view.smallSendName.text = words(host, mode.button);
    view.search.hint = words(host, 'gifts_search');
    view.limit.text = mode.limitText(host, allowance);
    view.content.state = friends.length > 0 ? 'friends' : 'nobody';
    view.progressHolder.visible = allowance.alreadySent > 0;
    view.progress.value = shareOf(allowance.alreadySent, mode.perDay(allowance));
    stayAboveKeyboard(host, view.popup, view.search);

    const showChoice = () => {
      const { selectedFriendsCount: count, selectionLimit } = selection;
      view.amount.text = `${count} / ${selectionLimit}`;
      updateProcessButtonState(view, count > 0);
    };
    const shown = friendList(host, view.friends, selection, (_, isAllowed) => {
      showChoice();
      if (isAllowed) shown.refresh();
      else mode.overLimit(host, allowance, shown);
    });
    const [free, sent] = [friends.filter(({ isServed }) => !isServed), friends.filter(({ isServed }) => isServed)];
    const tab = chooseTab(host, view.tabs, ['friends', 'sent']);
    if (selectAll) selection.selectAllowedMaximum();
    showChoice();
    searchFriends(
      host,
      view.search,
      shown,
      mapped(tab, (now) => (now === 'friends' ? free : sent)),
    );
    return host.choice({ big: view.bigSend.tapped, small: view.smallSend.tapped }).then(() => selection.chosen);
  },
  { showing: { replaces: true } },
);
