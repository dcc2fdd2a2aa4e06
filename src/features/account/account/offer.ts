/** The two popups that offer logins: the player's own look at their account, and our reminder. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { attachSupportLink, attachTermsOfServiceLink } from '../../../framework/app/links.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, label, states } from '../../../framework/views/view.ts';
import type { ConnectablePlatform } from '../../../net/login/connect.ts';
import { hasAccount } from '../../../net/login/registration.ts';
import { IGameSession } from '../../../net/session.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { Verification } from '../verification/api.ts';
import { connectablePlatforms, lastReminder, type Reminder } from './api.ts';
import { connectTo, platformName } from './connect.ts';

const loginButtons = {
  FACEBOOK: closes('facebookBtn', 'FACEBOOK'),
  APPLE_SIGN_IN: closes('appleBtn', 'APPLE_SIGN_IN'),
  GOOGLE_PLAY_GAMES: closes('googleBtn', 'GOOGLE_PLAY_GAMES'),
  HUBSIGN: closes('emailBtn', 'HUBSIGN'),
  STANDALONE: closes('guestBtn', 'STANDALONE'),
  close: closes('closeBtn', 'CLOSE'),
};

interface Offer {
  readonly platforms: readonly ConnectablePlatform[];
}
function showOnly(view: Readonly<Record<ConnectablePlatform, SceneNode>>, { platforms }: Offer): void {
  for (const { result } of Object.values(loginButtons)) if (result !== 'CLOSE') view[result].visible = platforms.includes(result);
}

interface Overview extends Offer {
  readonly isSafe: boolean;
  readonly status: string;
  readonly userId: string;
}

const AccountPopup = popup(
  'Account/sceneAccount@.object',
  {
    ...loginButtons,
    look: states('safety', 'safe', 'unsafe'),
    status: label('statusTxt'),
    id: label('idTxt'),
    support: button('supportBtn'),
    terms: button('termsBtn'),
    verify: closes('verifyBtn', 'VERIFY'),
  },
  (view, overview: Overview, host) => {
    showOnly(view, overview);
    view.look.state = overview.isSafe ? 'safe' : 'unsafe';
    view.status.text = overview.status;
    view.id.text = words(host, 'account_id', overview.userId);
    view.verify.visible = false;
    host.start(async (me) => void (view.verify.visible = await me.ask(Verification.isNeeded)));
    attachSupportLink(host, view.support.tapped, overview.userId);
    attachTermsOfServiceLink(host, view.terms.tapped);
  },
);
AccountPopup.example = { platforms: ['FACEBOOK', 'HUBSIGN'], isSafe: false, status: 'You play as a guest.', userId: '12' };

export async function openAccount(host: Host): Promise<void> {
  const { loginMode, isAssociated, userId } = host.get(IGameSession);
  const platforms = connectablePlatforms(host);
  const guest = platforms.length > 0 ? 'account_guest' : 'account_guest_here';
  const status = hasAccount(loginMode)
    ? words(host, 'account_connected', platformName(host, loginMode.socialPlatform))
    : words(host, isAssociated ? 'account_associated' : guest);
  const isSafe = isAssociated || hasAccount(loginMode);
  const chosen = await host.show(AccountPopup, { platforms, isSafe, status, userId });
  if (chosen === 'VERIFY') await host.ask(Verification.verify, { source: 'account' });
  else if (chosen && chosen !== 'CLOSE') await connectTo(host, chosen);
}

const ReminderPopup = popup(
  'Account/sceneReminder@.object',
  { ...loginButtons, mascot: states('mascot', 'Phone', 'Gift'), first: label('firstTitleTxt'), second: label('secondTitleTxt') },
  (view, reminder: Reminder & Offer) => {
    showOnly(view, reminder);
    view.mascot.state = reminder.mascotType;
    [view.first.text, view.second.text] = reminder.titleLines;
  },
);
ReminderPopup.example = {
  platforms: ['FACEBOOK', 'HUBSIGN'],
  titleLines: ['SAVE YOUR', 'PROGRESS!'],
  mascotType: 'Phone',
  analyticsContent: '',
};

export async function remind(host: Host, reminder: Reminder): Promise<boolean> {
  const platforms = connectablePlatforms(host).filter((platform) => platform !== 'STANDALONE');
  if (platforms.length === 0) return false;
  const tell = (action: string) => logEvent(host, 'ACCOUNT_REMINDER', { content: reminder.analyticsContent, action });
  host.get(lastReminder).at = clock.now();
  tell('IMPRESSION');
  const chosen = (await host.show(ReminderPopup, { ...reminder, platforms })) ?? 'CLOSE';
  tell(chosen);
  if (chosen !== 'CLOSE') await connectTo(host, chosen);
  return true;
}
