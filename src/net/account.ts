import type { Host } from '../runtime/host.ts';
import { provide } from '../runtime/inject.ts';
import { Category, logger } from '../runtime/log.ts';
import { flag, int, maybe, must, type Of, text } from '../runtime/record.ts';
import { IRequestConveyor, post, Refused, server } from '../runtime/server.ts';
import { Conveyor } from '../runtime/server/conveyor.ts';
import { IDynamicConfig, savedOnDevice } from '../runtime/settings.ts';
import { IDevice } from './device.ts';

const log = logger('LoginFlow', Category.APPLICATION);

/** Why the server lets somebody not in, by the error codes of its answers. */
export const refusals = { unknownAccount: -705, restricted: 1, maintenance: 2 } as const;

const Guest = { footprint: must(text), client_type_id: int, app_version: text, nocache: int };
const LoginAnswer = { user_id: must(text), session_id: must(text), session_token: text, is_associated: flag };
export type LoginAnswer = Of<typeof LoginAnswer>;

export const AccountServer = server(
  'stage_data:main_server_path',
  { login: post('login', Guest, LoginAnswer), register: post('register', Guest, {}) },
  'MAIN',
);

/** What logins other than a guest's keep on the device, to need no password at the next start. */
export const LoginSettings = savedOnDevice({
  'Authentication.RefreshToken': maybe(text),
  'Authentication.SessionToken': maybe(text),
  'Authentication.LastRegistrationMode': int,
  'Authentication.LastSocialUserId': maybe(text),
});

/** Logs the guest of this device in. Only a server that does not know him makes him a new player, if he may become one. */
export const enter = (host: Host, mayRegister = true) =>
  withoutSession(host, async (me) => {
    const { facts, footprint, clientType, version } = me.get(IDevice);
    const guest = { ...facts, app_version: version, footprint, client_type_id: clientType, nocache: Date.now() };
    log.info('Starting SA login');
    try {
      return { ...(await me.ask(AccountServer.login, guest)), isNew: false };
    } catch (error) {
      if (!(mayRegister && error instanceof Refused && error.code === refusals.unknownAccount)) throw error;
      log.info(`Failed to Login as SA user: ${error.message}`); // nobody has played on this device before
    }
    await me.ask(AccountServer.register, guest);
    return { ...(await me.ask(AccountServer.login, guest)), isNew: true };
  });

/** For calls that must not depend on the player's session, since they are about to get one. */
async function withoutSession<R>(host: Host, work: (me: Host) => Promise<R>): Promise<R> {
  const me = host.open('Unwired', [
    provide(IRequestConveyor, (scope) => new Conveyor({ config: scope.get(IDynamicConfig), headers: scope.get(IDevice).headers })),
  ]);
  try {
    return await work(me);
  } finally {
    me.end();
  }
}
