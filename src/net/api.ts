import { LoadingEvents } from '../framework/app/loading-events.ts';
import { EventContexts } from '../runtime/analytics/contexts.ts';
import { loginEvent } from '../runtime/analytics/dialogs.ts';
import { clock } from '../runtime/clock.ts';
import type { Host } from '../runtime/host.ts';
import { provide, type Registration } from '../runtime/inject.ts';
import { stillHere } from '../runtime/leaving.ts';
import { Category, logger } from '../runtime/log.ts';
import { int } from '../runtime/record.ts';
import { IGlimmerbayAnalytics } from '../runtime/server.ts';
import { saved } from '../runtime/settings.ts';
import { wallet } from '../runtime/wallet.ts';
import { IDevice } from './device.ts';
import { ILauncher } from './launcher.ts';
import { loginModes } from './login-modes.ts';
import { enter } from './login/authentication.ts';
import { explain, refuseInMaintenance } from './login/failures.ts';
import { hasAccount } from './login/registration.ts';
import { forgetTokens, Logins, saveHubsignToken } from './login/settings.ts';
import { openSession } from './services.ts';
import { authenticationDataReceived, IGameSession, userRegistered } from './session.ts';
import { initializeSocialCache } from './social.ts';
import { loyaltyTier } from './tier.ts';

const log = logger('Login', Category.APPLICATION);
const socialLog = logger('Login', Category.SOCIAL);

const Visits = saved({ launchCount: int });

/**
 * Logs the player in, however long it takes, and opens their session: `const session = await logIn(app)`.
 * `services` are what else the session has. It ends when the server no longer accepts the player.
 */
export async function logIn(app: Host, services: readonly Registration[] = []): Promise<Host> {
  const contexts = contextsOf(app);
  for (;;) {
    try {
      refuseInMaintenance(app);
      const session = openSession(app, await enter(app), [provide(EventContexts, () => contexts), ...services]);
      remember(session);
      announce(session);
      initializeSocialCache(session);
      app.scope.find(LoadingEvents)?.updateLoadingProgress.emit('LOGIN_CONTROLLER_COMPLETED');
      return session;
    } catch (error) {
      await app.wait(stillHere());
      log.error('Failed to log in', error);
      loginEvent(app, 'LOGIN_FAILED');
      app.get(ILauncher).loginCompleted();
      await explain(app, error);
    }
  }
}

/** The device forgets who has played, as far as that is not the matter of a page around the game. */
export function forgetLogin(host: Host): void {
  const { edition } = host.get(IDevice);
  if (edition === 'web')
    logger('Login', Category.SOCIAL | Category.THIRD_PARTY).info('Do logout. Web client does not support logout from social account.');
  else forgetTokens(host);
  saveHubsignToken(host, '').catch((error: unknown) => host.report(error));
  if (edition !== 'mobile') host.get(Logins).lastLoginType = loginModes.NONE.id;
  socialLog.info('Logout completed.');
}

/** Ends the session. The next one begins at the login. */
export function logOut(session: Host): void {
  forgetLogin(session);
  session.end();
}

/** The game's events go on with what the scripts before the game have begun. */
function contextsOf(app: Host): EventContexts {
  const contexts = new EventContexts();
  const { start } = app.get(ILauncher);
  if (start) contexts.setFunnel('loading', { funnel_id: start.funnelId });
  contexts.startTimer('loading', start ? Date.now() - start.at : 0);
  return contexts;
}

function remember(session: Host): void {
  const [{ loginMode, userId, profile }, logins] = [session.get(IGameSession), session.get(Logins)];
  if (session.get(IDevice).edition !== 'mobile') logins.lastLoginType = loginMode.id;
  logins.previousLoginDateTime = logins.lastLoginDateTime;
  logins.lastLoginDateTime = clock.now();
  logins.lastLoginUserId = userId;
  logins.lastLoginWasGuest = !hasAccount(loginMode);
  logins.hasUserAlreadyLoggedIn = true;
  if (profile) Object.assign(logins, { 'SocialNetwork.Id': profile.id, 'SocialNetwork.Name': profile.name });
  session.get(Visits).launchCount++;
}

function announce(session: Host): void {
  const [player, contexts, { launchCount }] = [session.get(IGameSession), session.get(EventContexts), session.get(Visits)];
  const { socialPlatform } = player.loginMode;
  const { start } = session.get(ILauncher);
  const fields = {
    launch_count: launchCount,
    login_mode: socialPlatform,
    ...contexts.funnel('loading'),
    ...contexts.timer('loading'),
    ...(start && { start_time_ms: start.at }),
  };
  const analytics = session.get(IGlimmerbayAnalytics);
  if (launchCount === 1) analytics.logEvent('INITIAL_LOGIN_MODE_SELECTION', { login_mode: socialPlatform });
  analytics.logEvent(player.isNew ? 'REGISTRATION' : 'LOGIN', fields);
  if (player.isNew) userRegistered.emit(player.loginMode);
  authenticationDataReceived.emit(player.userId);
  loginEvent(session, 'LOGIN_SUCCEEDED');
  logger('Login', Category.APPLICATION | Category.SOCIAL).debug(`LaunchCount is: ${launchCount}, LoginMode is: ${socialPlatform}.`);
  const launcher = session.get(ILauncher);
  let userLevel = session.get(wallet).status.level;
  const tier = session.get(loyaltyTier);
  const describe = () =>
    launcher.describePlayer({ userId: player.userId, sessionId: player.sessionId, userLevel, userTierName: tier.value.name });
  session.on(tier.changed, describe);
  const tellLauncher = () => (launcher.loginCompleted(player), describe());
  tellLauncher();
  session.on(player.renewed, tellLauncher);
  session.on(session.get(wallet).changed, ({ level }) => {
    if (level === userLevel) return;
    userLevel = level;
    describe();
  });
}
