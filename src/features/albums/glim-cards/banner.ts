/** What the operators advertise on the cover of the open album. */

import { button, label, picture, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch, type Watchable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { followMessage, type InAppMessage, messagesNow } from '../../shared/in-app-messages/api.ts';

export const bannerParts = {
  banner: button('bannerBtn'),
  bannerLook: states('bannerLook', 'picture', 'words'),
  bannerPicture: picture('bannerHolder'),
  bannerIcon: picture('bannerIcon', 'fit'),
  bannerText: label('bannerTxt'),
};

/** Only the first counts: without a picture it leaves the place empty, though others may follow. */
export const activeBanner = (host: Host): Watchable<InAppMessage | undefined> =>
  mapped(messagesNow(host, 'albumGalleryBanner'), ([first]) => (first?.url.trim() ? first : undefined));

export const showBanner = (host: Host, view: View<typeof bannerParts>): void =>
  stateSwitch(host, activeBanner(host), (me, shown) => {
    view.banner.hidden = !shown;
    if (!shown) return;
    const { url, title } = shown;
    view.bannerLook.state = title ? 'words' : 'picture';
    (title ? view.bannerIcon : view.bannerPicture).picture = url;
    view.bannerText.text = title && words(me, title);
    me.on(view.banner.tapped, () => followMessage(host, shown, 'IN_APP'));
  });
