import { ConnectionLostPopup } from '../../framework/popups/connection-lost.ts';
import { ContactSupportPopup } from '../../framework/popups/contact-support.ts';
import { GenericErrorPopup } from '../../framework/popups/generic-error.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { Screen } from '../../framework/screen/screen.ts';
import type { Fields } from '../../runtime/analytics/events.ts';
import { EventStream, StreamSettings } from '../../runtime/analytics/stream.ts';
import { newId } from '../../runtime/base/bytes.ts';
import type { Host } from '../../runtime/host.ts';
import { optional } from '../../runtime/inject.ts';
import { flag, int, list } from '../../runtime/record.ts';
import { isOutOfReach, Refused, Unreachable } from '../../runtime/server.ts';
import { config, IDynamicConfig } from '../../runtime/settings.ts';
import { words } from '../../runtime/words.ts';
import { IDevice } from '../device.ts';
import { ILauncher } from '../launcher.ts';
import type { SocialPlatform } from '../login-modes.ts';
import { refusals } from './refusals.ts';
import { hasAccount } from './registration.ts';
import { LoginScreen } from './screen.ts';
import { forgetTokens, saveHubsignToken } from './settings.ts';

const Maintenance = config({ MAINTENANCE_GLOBAL: flag, MAINTENANCE_CLIENT_TYPES: list(int) });

const patience = 1000; // ms between two attempts, if the player taps faster
const maintenanceMs = 60_000; // until the next attempt, if they do not tap at all

/** Configurations in place of which a new start would have brought another. Where there was none, they say nothing any more. */
const outdated = new WeakSet<object>();

function isMaintenance(app: Host): boolean {
  if (outdated.has(app.get(IDynamicConfig))) return false;
  const { MAINTENANCE_GLOBAL: forAll, MAINTENANCE_CLIENT_TYPES: types } = app.get(Maintenance);
  return forAll || types.includes(app.get(IDevice).clientType);
}

/** The configuration knows of some maintenances, and spares the server the question. */
export function refuseInMaintenance(app: Host): void {
  if (isMaintenance(app)) throw new Refused('login', 503, refusals.maintenance, 'maintenance');
}

/** Says why the player cannot come in. It answers `true` if they have asked for another attempt there. */
type Notice<E> = (host: Host, error: E) => Promise<unknown>;

/** What analytics hear where the platform's refusal has no words. */
const doubts: Readonly<Partial<Record<SocialPlatform, string>>> = {
  APPLE_SIGN_IN: 'onAppleAuthCodeFail',
  GOOGLE_PLAY_GAMES: 'onGpgNonRecoverableException',
};

/** By the server's error code. With these, another login would not help. */
const deadEnds: Readonly<Record<number, Notice<Refused>>> = {
  async [refusals.maintenance](host) {
    const seen = say(host, 'titleTxtOhNoText', ['line1TxtWeAreCurrentlyText', 'line3TxtTryAgainLaterText'], 'btnNameReconnectText');
    await Promise.race([seen, host.delay(maintenanceMs)]);
    if (!isMaintenance(host)) return;
    outdated.add(host.get(IDynamicConfig)); // only a new start brings a new one
    host.get(IDevice).restart();
  },
  async [refusals.doubted](host, { message }) {
    const platform = host.get(IDevice).loginMode.socialPlatform;
    forgetTokens(host);
    await saveHubsignToken(host, '');
    tell(host, 'GENERIC_ERROR_POPUP', { category: 'Login', reason: message || (doubts[platform] ?? ''), id: newId() });
    await host.show(GenericErrorPopup, { line: 'popups_loginDoubted' });
    await host.get(ILauncher).logOut();
  },
};

const notices: Readonly<Record<number, Notice<Refused>>> = {
  [refusals.restricted]: (host) =>
    host.show(ContactSupportPopup, { title: '', line: words(host, 'popups_loginRestricted', '\n'), button: '' }),
  [refusals.blocked](host, { response }) {
    tell(host, 'USER_BLOCKED', { response });
    return say(host, 'popups_title_PrasUserRestricted', ['popups_message_PrasUserRestricted']);
  },
};

async function notify(host: Host, error: unknown, hasChoice: boolean): Promise<unknown> {
  const notice = error instanceof Refused && notices[error.code];
  if (notice) return notice(host, error);
  if (error instanceof Unreachable) return (await host.show(ConnectionLostPopup, { why: 'genericError', close: hasChoice })) === 'OK';
  return host.show(GenericErrorPopup);
}

/** Tells the player why they cannot come in, above the login screen if there are other ways in. Then it is worth another try. */
export async function explain(app: Host, error: unknown): Promise<void> {
  const me = app.at(app.get(optional(Screen))?.errors);
  const deadEnd = error instanceof Refused && deadEnds[error.code];
  const launcher = me.get(ILauncher);
  const { loginMode } = me.get(IDevice);
  // The player may have another account there, or the platform a fresher word for this one.
  const mayAskAgain = error instanceof Refused && !isOutOfReach(error) && hasAccount(loginMode);
  const platforms = launcher.platforms().filter((platform) => mayAskAgain || platform !== loginMode.socialPlatform);
  if (deadEnd) await deadEnd(me, error);
  else if (platforms.length === 0) {
    await notify(me, error, false);
    if (mayAskAgain) me.get(IDevice).restart(); // the page has asked its platform, and does so again
  } else {
    const chosen = await me.show(LoginScreen, { platforms, notice: (host) => notify(host, error, true) });
    if (chosen && chosen !== 'RETRY') await launcher.connect(chosen).catch((failure: unknown) => me.report(failure));
  }
  me.end();
  if (Object.keys(app.get(IDynamicConfig)).length === 0) app.get(IDevice).restart(); // no server is known, and only a new start can change that
  await app.delay(patience);
}

/** By keys of texts. */
function say(host: Host, title: string, lines: readonly string[], button = 'popups_btnName_Ok') {
  const text = (key: string) => words(host, key);
  return host.show(GenericPopup, { title: text(title), lines: lines.map(text), buttons: [text(button)], close: false });
}

/** Analytics of somebody who has no session. */
function tell(host: Host, name: string, fields: Fields): void {
  const stream = new EventStream(host, host.get(config(StreamSettings)), () => ({ client_type_id: host.get(IDevice).clientType }));
  stream.logEvent(name, fields, { isUrgent: true });
}
