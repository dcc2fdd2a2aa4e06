import { ContactSupportPopup } from '../../../framework/popups/contact-support.ts';
import { clock } from '../../../runtime/clock.ts';
import { hours } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { giftRefusals } from '../../../store/requests/api.ts';
import { explainRefusal } from './collect.ts';
import { FriendPickerPopup } from './friend-picker.ts';
import { FriendItem } from './selection.ts';
import { AlreadySentPopup } from './send-gifts.ts';

/** The limits of a day: none given, of collecting and sending, and of what is collected at once. */
export async function testCollectLimitPopup(host: Host): Promise<void> {
  await explainRefusal(host, 0);
  await explainRefusal(host, giftRefusals.LIMIT_EXCEEDED);
  await host.show(AlreadySentPopup, { resetAt: clock.now() + hours(1) });
  await host.show(ContactSupportPopup, { title: '', line: words(host, 'gifts_collectAllLimit', 12), button: '' });
}

/** The picker as it is, to invite friends, to thank them, and to send them gifts. */
export async function testFriendsPickerPopup(host: Host): Promise<void> {
  const friends = () => ['Ann', 'Bo', 'Cleo', 'Dan'].map((firstName) => new FriendItem({ id: firstName, firstName, avatar: '' }));
  const day = { alreadySent: 0, availableAmount: 3 };
  await host.show(FriendPickerPopup, { ...day, mode: 'mysteryGifts', friends: [] });
  await host.show(FriendPickerPopup, { ...day, mode: 'invitations', friends: friends() });
  await host.show(FriendPickerPopup, { ...day, mode: 'mysteryGifts', friends: friends(), selectAll: true });
  await host.show(FriendPickerPopup, { ...day, mode: 'mysteryGifts', friends: friends() });
}
