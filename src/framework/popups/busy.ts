import type { Host } from '../../runtime/host.ts';
import { Unreachable } from '../../runtime/server.ts';
import { GenericErrorPopup } from './generic-error.ts';
import { covered, type Waiting } from './waiting.ts';

/** Runs what the player has asked for and waits for, under an overlay. A failure is told to the player and gives nothing. */
export async function busy<R>(host: Host, work: (host: Host) => Promise<R>, waiting?: Waiting): Promise<R | undefined> {
  try {
    return await covered(host, work, waiting);
  } catch (error) {
    if (host.ended) throw error;
    host.report(error);
    await host.show(GenericErrorPopup, error instanceof Unreachable ? { line: 'popups_message_Unreachable' } : {});
    return undefined;
  }
}
