import { feature } from '../../../framework/feature.ts';
import { Lobby } from '../../../lobby/api.ts';
import type { Host } from '../../../runtime/host.ts';

/** The scripts before the game have begun to time the player's way in. It ends here. */
async function startToLobby(host: Host): Promise<void> {
  await host.next(Lobby.opened);
  globalThis.sentryTransactionsHub?.stopTransactionAndAllSpans('StartToLobby');
}

export default feature({ always: [startToLobby] });
