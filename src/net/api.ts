import type { Host } from '../runtime/host.ts';
import { iface, provide, type Registration } from '../runtime/inject.ts';
import { must, text } from '../runtime/record.ts';
import { IRequestConveyor, post, Refused, server } from '../runtime/server.ts';
import { Conveyor } from '../runtime/server/conveyor.ts';
import { IDynamicConfig } from '../runtime/settings.ts';
import { wallet } from '../runtime/wallet.ts';

/** The logged-in player. */
export interface IGameSession {
  readonly userId: string;
  readonly sessionId: string;
}
export const IGameSession = iface<IGameSession>('IGameSession');

/** What tells this device from all others: a guest is known by it. */
export const IFootprint = iface<string>('IFootprint');

const LoginServer = server(
  'stage_data:main_server_path',
  {
    login: post('login', { footprint: must(text) }, { user_id: must(text), session_id: must(text) }),
    register: post('register', { footprint: must(text) }, {}),
  },
  'MAIN',
);
const unknownAccount = -705;

/**
 * Logs the guest of this device in, as a new player if the server does not know him, and opens the session:
 * `const session = await logIn(app); await session.ask(JarServer.state)`.
 * `app` provides `IDynamicConfig` and `IFootprint`; `services` are what else the session has.
 */
export async function logIn(app: Host, services: readonly Registration[] = []): Promise<Host> {
  const config = app.get(IDynamicConfig);
  const footprint = app.get(IFootprint);
  const before = app.open('Login', [provide(IRequestConveyor, () => new Conveyor({ config }))]);
  const attempt = () => before.ask(LoginServer.login, { footprint });
  const player = await attempt().catch(async (error: unknown) => {
    if (!(error instanceof Refused && error.code === unknownAccount)) throw error;
    await before.ask(LoginServer.register, { footprint });
    return attempt();
  });
  before.end();
  const ids = { userId: player.user_id, sessionId: player.session_id };
  const session: Host = app.open('Authenticated', [
    provide(IGameSession, () => ids),
    provide(IRequestConveyor, () => new Conveyor({ config, session: () => ids, hear: (status) => session.get(wallet).hear(status) })),
    ...services,
  ]);
  return session;
}
