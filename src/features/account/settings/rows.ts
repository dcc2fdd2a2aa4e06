import { Game } from '../../../engine/game/game.ts';
import type { VoiceCategory } from '../../../engine/media/sounds.ts';
import { Links } from '../../../framework/app/links.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { GenericPopup, SmallGenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { closes } from '../../../framework/views/view.ts';
import { IDevice } from '../../../net/device.ts';
import { withQuery } from '../../../runtime/base/uri.ts';
import { ITextCommunicator } from '../../../runtime/device-services.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { IFullscreenService } from '../../../shell/fullscreen.ts';
import { showPaymentSettings } from '../../../store/payments/api.ts';
import {
  AllowNotifications,
  IPushService,
  isPhone,
  NotificationSettings,
  setNotificationState,
} from '../../permissions/push-notifications/api.ts';
import { contactSupport } from '../../support/support-portal/api.ts';
import { addedRows } from './api.ts';
import { giftRow } from './gift.ts';
import { settingsChanged, type SettingsRow } from './row.ts';
import { vibrationRow } from './vibration.ts';

function soundRow(host: Host, id: 'music' | 'sound', categories: readonly VoiceCategory[]): SettingsRow {
  const { sounds } = host.get(Game);
  const isOn = !sounds.isMuted && sounds.volumeOf(categories[0]!) > 0;
  const change = () => {
    for (const category of categories) sounds.setVolume(category, isOn ? 0 : 1);
    if (!isOn) sounds.isMuted = false;
  };
  return { id, layout: 'DefaultCheckbox', icon: id, title: `settings_${id}`, isOn, change };
}

/** Apps on phones fill the screen anyway, and some pages aren't allowed to. */
function fullScreenRow(host: Host): SettingsRow | undefined {
  if (!globalThis.document?.fullscreenEnabled) return undefined;
  const fullscreen = host.get(IFullscreenService);
  const change = () => fullscreen.toggleFullScreenMode();
  return { id: 'fullScreen', layout: 'DefaultCheckbox', icon: 'expand', title: 'settings_full_screen', isOn: fullscreen.isOn, change };
}

async function displayNotificationConfirmation(host: Host): Promise<void> {
  const { hasPermissions } = await host.ask(AllowNotifications.askPermission);
  setNotificationState(host, hasPermissions);
  host.get(settingsChanged).emit();
}

function notificationsRow(host: Host): SettingsRow {
  const stored = host.get(NotificationSettings);
  const isOn = stored.NotificationsEnabled ?? false;
  const change = async (me: Host) => {
    if ((stored.NotificationsEnabled ?? isOn) !== isOn) return;
    const isBlocked = !isOn && isPhone(me) && (await me.wait(me.get(IPushService).isEnabledInOSSettings())) === 'DISABLED';
    setNotificationState(me, !isOn);
    if (isBlocked) me.start(displayNotificationConfirmation);
  };
  return { id: 'notifications', layout: 'DefaultCheckbox', icon: 'bell', title: 'settings_notifications', isOn, change };
}

const AdConsent = savedOnDevice({ AdConsentOptedOut: flag });
/** Milliseconds: a service that hangs doesn't keep the player from all other settings. */
const consentPatience = 1000;

/** Where the law wants a form, the row leads to it; elsewhere it is a switch. */
async function adConsentRow(host: Host): Promise<SettingsRow | undefined> {
  const consent = isPhone(host) ? window.usercentricsPlugin : undefined;
  if (!consent) return undefined;
  const row = { id: 'adConsent', icon: 'info', title: 'txtTextsAdConsentText' };
  const state = consent.isReady().catch(() => ({ shouldCollectConsent: false }));
  const answer = await host.wait(Promise.race([state, host.delay(consentPatience)]));
  if (!answer) return undefined;
  if (answer.shouldCollectConsent)
    return { ...row, layout: 'RemoveGamesBtn', caption: 'txt_EDIT', change: () => consent.showSecondLayer() };

  const isCalifornia = hasFlag(host, 'AdsIsClaiforniaState');
  const status = host.get(AdConsent);
  const isOn = !status.AdConsentOptedOut;
  return {
    ...row,
    ...(isCalifornia && { title: 'txtTextsAdCaliforniaConsentText' }),
    layout: 'TailoredAds',
    tooltip: `settings_ads_${isCalifornia ? 'california' : 'usa'}`,
    isOn,
    async change() {
      await (isOn ? consent.denyAll() : consent.acceptAll());
      status.AdConsentOptedOut = isOn;
    },
  };
}

/** An app's scripts do it themselves; a plain page reads the choice when it starts. */
function restartIn(host: Host, language: string): void {
  if (window.pageReloadWithLocale) return window.pageReloadWithLocale(language);
  localStorage.setItem('userSelectedLanguage', language);
  host.get(IDevice).restart();
}

function languageRow(host: Host): SettingsRow | undefined {
  const { language = 'en', supportedLanguagesIso: offered = [] } = globalThis.app_vars ?? {};
  const next = offered[(offered.indexOf(language) + 1) % offered.length];
  if (!next || next === language) return undefined;
  const nameOf = (code: string) => ({ en: 'English', de: 'Deutsch' })[code] ?? code.toUpperCase();
  const change = async (me: Host) => {
    const lines = [words(me, 'settings_language_restart')];
    const chosen = await me.show(GenericPopup, {
      title: words(me, 'settings_language').toUpperCase(),
      lines,
      buttons: [nameOf(next), nameOf(language)],
    });
    if (chosen === 'FIRST_BUTTON') restartIn(me, next);
  };
  const [title, caption] = ['settings_language', 'settings_change'];
  return { id: 'language', layout: 'RemoveGamesBtn', icon: 'globe', title, note: nameOf(language), caption, change };
}

const inviteSources = { email: 'settings_InviteByEmail', sms: 'settings_InviteBySMS', whatsApp: 'settings_InviteByWhatsApp' };

export function inviteFriend(host: Host, method: keyof typeof inviteSources): void {
  const link = withQuery(host.get(Links).LINKS_INVITE, `source=${inviteSources[method]}`);
  const invitation = words(host, 'settings_invitation', link);
  const texts = host.get(ITextCommunicator);
  if (method === 'email') texts.sendEmail(words(host, 'txtTextsComePlayWithMeAtGlimmerbayText'), invitation);
  else if (method === 'sms') texts.sendSms(invitation);
  else texts.sendWhatsApp(invitation);
}

const RemoveGameInfoPopup = popup('Popups/CommonPopups/sceneRemoveGameInfoPopup@.object', {
  ok: closes('okBtn', 'OK'),
  close: closes('closeBtn', 'CLOSE'),
});

const invite: SettingsRow = { id: 'invite', layout: 'InviteFriendBtn', icon: 'friends', title: 'settings_invite' };
const removeGames: SettingsRow = {
  id: 'removeGames',
  layout: 'RemoveGamesBtn',
  icon: 'minus',
  title: 'settings_remove_games',
  change: (host) => host.show(RemoveGameInfoPopup),
};
const homeScreenWidget: SettingsRow = {
  id: 'widget',
  layout: 'Widget',
  icon: 'home',
  title: 'settings_widget',
  change: (host) => host.show(SmallGenericPopup, { title: words(host, 'settings_widget'), text: words(host, 'settings_widget_how') }),
};
const support: SettingsRow = {
  id: 'support',
  layout: 'RemoveGamesBtn',
  icon: 'help',
  title: 'settings_support',
  caption: 'settings_open',
  change: contactSupport,
};
const payments: SettingsRow = {
  id: 'payments',
  layout: 'RemoveGamesBtn',
  icon: 'card',
  title: 'settings_payments',
  caption: 'settings_open',
  change: showPaymentSettings,
};

/** As they are now, in their order. */
export async function settingsRows(host: Host): Promise<SettingsRow[]> {
  const [gift, adConsent] = await Promise.all([giftRow(host), adConsentRow(host)]);
  const isApp = isPhone(host);
  return [
    soundRow(host, 'music', ['music']),
    soundRow(host, 'sound', ['effect', 'voice']),
    isApp && vibrationRow(host),
    fullScreenRow(host),
    notificationsRow(host),
    ...host.get(addedRows).value.map((make) => make(host)),
    gift,
    languageRow(host),
    payments,
    { ...support, note: words(host, 'settings_support_note') },
    adConsent,
    isApp && invite,
    isApp && removeGames,
    isApp && hasFlag(host, 'HomeScreenWidget') && homeScreenWidget,
  ].flatMap((row) => row || []);
}
