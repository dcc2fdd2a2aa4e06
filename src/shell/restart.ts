import { IDevice } from '../net/device.ts';
import { INetwork } from '../net/network.ts';
import { type Host, Session } from '../runtime/host.ts';
import { Ended } from '../runtime/life.ts';
import { tooLong } from '../runtime/too-long.ts';
import { LoadingScreen } from './loading.ts';

/** Milliseconds. A page that has been asked to begin anew has gone by then; of an app's native part nobody knows. */
const patience = 15_000;

/**
 * Begins anew, for what nothing else can mend. Without a network there would be no game to come back to, so it waits for one.
 * Where the device does not restart, the session ends: the game goes on at its login.
 */
export async function restart(host: Host): Promise<never> {
  const session = host.get(Session);
  session.own(new LoadingScreen(session));
  const network = session.get(INetwork);
  while (!network.isOnline) await session.next(network.changed);
  session.get(IDevice).restart();
  await session.next(tooLong(patience));
  session.end();
  throw new Ended();
}
