import { ConnectionLostPopup } from '../framework/popups/connection-lost.ts';
import { GenericPopup } from '../framework/popups/generic.ts';
import { Screen } from '../framework/screen.ts';
import { GenericErrorPopup } from '../framework/view.ts';
import { EventContexts } from '../runtime/analytics/contexts.ts';
import { clock } from '../runtime/clock.ts';
import type { Host } from '../runtime/host.ts';
import { optional, provide, type Registration } from '../runtime/inject.ts';
import { Category, logger } from '../runtime/log.ts';
import { flag, int, list, text } from '../runtime/record.ts';
import { IGlimmerbayAnalytics, Refused, Unreachable } from '../runtime/server.ts';
import { config, saved, savedOnDevice } from '../runtime/settings.ts';
import { words } from '../runtime/words.ts';
import { enter, LoginSettings, refusals } from './account.ts';
import { IDevice } from './device.ts';
import { loginModes } from './login-modes.ts';
import { IGameSession } from './session.ts';
import { openSession } from './services.ts';

const log = logger('Login', Category.APPLICATION);

const Maintenance = config({ MAINTENANCE_GLOBAL: flag, MAINTENANCE_CLIENT_TYPES: list(int) });
/** What the device remembers of logins. */
const Logins = savedOnDevice({
  lastLoginType: int,
  previousLoginDateTime: int,
  lastLoginDateTime: int,
  lastLoginUserId: text,
  hasUserAlreadyLoggedIn: flag,
});
const Visits = saved({ launchCount: int });

/**
 * Logs the player in, however long it takes, and opens his session: `const session = await logIn(app)`.
 * `services` are what else the session has. It ends when the server no longer accepts the player.
 */
export async function logIn(app: Host, services: readonly Registration[] = []): Promise<Host> {
  const contexts = new EventContexts();
  contexts.startTimer('loading');
  for (;;) {
    try {
      const session = openSession(app, await enterUnlessClosed(app), [provide(EventContexts, () => contexts), ...services]);
      note(session);
      return session;
    } catch (error) {
      if (app.ended) throw error;
      log.error('Failed to log in', error);
      await explain(app, error);
    }
  }
}

/** Ends the session. The next one begins at the login. */
export function logOut(session: Host): void {
  const { edition } = session.get(IDevice);
  if (edition === 'web') log.info('Do logout. Web client does not support logout from social account.');
  else
    Object.assign(session.get(LoginSettings), {
      'Authentication.RefreshToken': undefined,
      'Authentication.SessionToken': undefined,
      'Authentication.LastRegistrationMode': loginModes.NONE.id,
      'Authentication.LastSocialUserId': undefined,
    });
  if (edition !== 'mobile') session.get(Logins).lastLoginType = loginModes.NONE.id;
  log.info('Logout completed.');
  session.end();
}

async function enterUnlessClosed(app: Host) {
  const { MAINTENANCE_GLOBAL: forAll, MAINTENANCE_CLIENT_TYPES: types } = app.get(Maintenance);
  if (forAll || types.includes(app.get(IDevice).clientType)) throw new Refused('login', 503, refusals.maintenance, 'maintenance');
  return enter(app);
}

function note(session: Host): void {
  const [player, device, logins, visits] = [session.get(IGameSession), session.get(IDevice), session.get(Logins), session.get(Visits)];
  if (device.edition !== 'mobile') logins.lastLoginType = player.loginMode.id;
  logins.previousLoginDateTime = logins.lastLoginDateTime;
  logins.lastLoginDateTime = clock.now();
  logins.lastLoginUserId = player.userId;
  logins.hasUserAlreadyLoggedIn = true;
  visits.launchCount++;
  const contexts = session.get(EventContexts);
  const walk = { ...contexts.funnel('loading'), ...contexts.timer('loading') };
  session.get(IGlimmerbayAnalytics).logEvent(player.isNew ? 'REGISTRATION' : 'LOGIN', { launch_count: visits.launchCount, ...walk });
  log.debug(`LaunchCount is: ${visits.launchCount}, LoginMode is: ${player.loginMode.socialPlatform}.`);
}

/** Why the server lets the player not in, as it tells him: keys of texts. */
const reasons = [
  {
    code: refusals.maintenance,
    title: 'titleTxtOhNoText',
    lines: ['line1TxtWeAreCurrentlyText', 'line3TxtTryAgainLaterText'],
    button: 'btnNameReconnectText',
  },
  { code: refusals.restricted, title: 'popups_title_OopsWithDots', lines: ['popups_loginRestricted'], button: 'popups_btnName_Ok' },
];
const patience = 1000; // ms between two attempts, if the player taps faster

/** When the player has seen why he cannot come in, it is worth another try. */
async function explain(app: Host, error: unknown): Promise<void> {
  const me = app.at(app.get(optional(Screen))?.errors);
  const say = (key: string) => words(me, key);
  const reason = error instanceof Refused && reasons.find(({ code }) => code === error.code);
  if (reason)
    await me.show(GenericPopup, { title: say(reason.title), lines: reason.lines.map(say), buttons: [say(reason.button)], close: false });
  else if (error instanceof Unreachable) await me.show(ConnectionLostPopup, { why: 'genericError', close: false });
  else await me.show(GenericErrorPopup);
  me.end();
  await app.delay(patience);
}
