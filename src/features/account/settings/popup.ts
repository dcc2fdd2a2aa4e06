import { attachLink, attachTermsOfServiceLink, Links } from '../../../framework/app/links.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { commonScrollBar, dressScrollBar } from '../../../framework/views/scroll-bar.ts';
import { button, closes, holder, label, list, scrollBar } from '../../../framework/views/view.ts';
import { IDevice } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { IFullscreenService } from '../../../shell/fullscreen.ts';
import { AboutPopup } from './about.ts';
import { loginRow } from './login-row.ts';
import { settingsChanged, SettingsListItem, showRow } from './row.ts';
import { inviteFriend, settingsRows } from './rows.ts';

export const SettingsPopup = popup(
  'Popups/CommonPopups/sceneSettings@.object',
  {
    items: list('placeItem'),
    scrollBar: scrollBar('scrollBar'),
    login: holder('loginHolder'),
    player: label('playerTxt'),
    about: button('aboutBtn'),
    terms: button('termsBtn'),
    privacy: button('privacyBtn'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, _: void, host) => {
    view.player.text = words(host, 'settings_player', host.get(IGameSession).userId, host.get(IDevice).version);
    host.start(() => dressScrollBar(host, view.scrollBar, commonScrollBar));
    host.on(view.about.tapped, () => host.show(AboutPopup));
    attachTermsOfServiceLink(host, view.terms.tapped);
    attachLink(host, view.privacy.tapped, () => host.get(Links).LINKS_PRIVACY_POLICY);

    const shown = rows(host, view.items, SettingsListItem, showRow);
    const refreshScroll = latest(host, async (me) => shown.show(await settingsRows(me)));
    host.on(host.get(settingsChanged), () => refreshScroll());
    host.on(host.get(IFullscreenService).changed, () => refreshScroll()); // the player may also leave it by a key
    host.on(shown.tapped, async ([name, row]) => {
      await (name === 'email' || name === 'sms' || name === 'whatsApp'
        ? inviteFriend(host, name)
        : name !== 'adsInfo' && row.change?.(host));
      if (name !== 'adsInfo') await refreshScroll();
    });
    await Promise.all([refreshScroll(), loginRow(host, view.login)]);
  },
);
