import { sendEvent } from '../../machine/kit/bus.ts';
import { feature } from '../../machine/machine.ts';
import { event, topic } from '../../runtime/bus.ts';

const GumdropHeaps = topic('GB.Machines:556', {
  /** The player is back in free spins that they had left. */
  restored: event('Restored'),
});

export const restoreAnnouncer = feature({ play: { freeSpinsRestore: () => sendEvent(GumdropHeaps.restored) } });
