/** What the operators advertise on the cover of the open album. */

import { button, label, picture, states, type View } from '../../../framework/views/view.ts';
import { at } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { followMessage, type InAppMessage, storageOf } from '../../shared/in-app-messages/api.ts';

export const bannerParts = {
  banner: button('bannerBtn'),
  bannerLook: states('bannerLook', 'picture', 'words'),
  bannerPicture: picture('bannerHolder'),
  bannerIcon: picture('bannerIcon', 'fit'),
  bannerText: label('bannerTxt'),
};

/** Only the first counts: without a picture it leaves the place empty, though others may follow. */
export function activeBanner(host: Host): InAppMessage | undefined {
  const [first] = storageOf(host, 'albumGalleryBanner').getMessages();
  return first?.url.trim() ? first : undefined;
}

export function showBanner(host: Host, view: View<typeof bannerParts>): void {
  let running: Host | undefined;
  const show = () => {
    running?.end();
    const me = (running = host.child());
    const shown = activeBanner(me);
    view.banner.hidden = !shown;
    if (!shown) return;
    const { url, title, endsAt } = shown;
    view.bannerLook.state = title ? 'words' : 'picture';
    (title ? view.bannerIcon : view.bannerPicture).picture = url;
    view.bannerText.text = title && words(me, title);
    me.on(view.banner.tapped, () => followMessage(host, shown, 'IN_APP'));
    if (endsAt) me.on(at(endsAt), show);
  };
  storageOf(host, 'albumGalleryBanner').held.watch(host, show);
}
