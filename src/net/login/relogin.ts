import { ConnectionLostPopup } from '../../framework/popups/connection-lost.ts';
import { answer, request, topic } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, int } from '../../runtime/record.ts';
import { isOutOfReach, Refused, Unreachable } from '../../runtime/server.ts';
import { config } from '../../runtime/settings.ts';
import { shared } from '../../runtime/turns.ts';
import { INetwork } from '../network.ts';
import { IGameSession } from '../session.ts';
import { enterAgain } from './authentication.ts';
import { refusals } from './refusals.ts';

const log = logger('Relogin', Category.APPLICATION);

const Settings = config({
  AUTO_LOGIN_FORCE_RELOGIN_PERCENT: int,
  AUTO_LOGIN_SHOW_FORCE_RELOGIN_POPUP: flag,
  AUTO_LOGIN_TIMEOUT: int,
  AUTO_LOGIN_RELOGIN_TO_SOCIAL_NETWORK: flag,
});

/**
 * `await host.get(relogin)(reason)`: a new session for the same player. Those who ask meanwhile wait for the same one.
 * If there is none for them, the game begins anew at the login, which tells them why.
 */
export const relogin = perSession((session) =>
  shared(session, async (me, reason: string) => {
    log.info(`Logging in again: ${reason}`);
    const player = me.get(IGameSession);
    player.gameSessionExpired.emit();
    try {
      const answer = await enterAgain(me, player.userSnId, me.get(Settings).AUTO_LOGIN_RELOGIN_TO_SOCIAL_NETWORK);
      if (answer.user_id === player.userId) return player.renew(answer);
      log.info(`Player ${player.userId} has become ${answer.user_id} on another device.`);
    } catch (error) {
      if (me.ended) throw error;
      log.error('Failed to relogin', error);
      if (!(error instanceof Refused)) throw error;
      // A server in trouble has not refused the player. Whoever asked must not take its code for an answer to their own request.
      if (isOutOfReach(error) && error.code !== refusals.maintenance) throw new Unreachable('The login was not answered', { cause: error });
    }
    session.end();
    throw new Ended();
  }),
);

/** Other modules ask for it over the bus. */
export const Relogin = topic('Relogin', { relogin: request<{ readonly source: string }>('ReloginCommand') });
export const answerRelogin = answer(Relogin, { relogin: (host, { source }) => host.get(relogin)(source) });

/** A part of the players gets a new session when they come back after a long time, in minutes. */
export function renewAfterAbsence(session: Host): void {
  const { AUTO_LOGIN_FORCE_RELOGIN_PERCENT: percent, AUTO_LOGIN_TIMEOUT: minutes, ...settings } = session.get(Settings);
  if (!(Number(session.get(IGameSession).userId) % 100 < percent)) return;
  const network = session.get(INetwork);
  let left = Infinity;
  session.on(network.changed, async () => {
    const isBack = network.isThere && Date.now() - left > minutes * 60_000;
    left = network.isThere ? Infinity : Math.min(left, Date.now());
    if (!isBack) return;
    if (settings.AUTO_LOGIN_SHOW_FORCE_RELOGIN_POPUP) await session.show(ConnectionLostPopup, { why: 'genericError' });
    await session.get(relogin)('absence');
  });
}
