import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

/** The leopard beside the reels leaps whenever they set off, in free spins too. */
export const spinArt = feature({
  play: {
    idleToMakeRequestTriggered: () => set('prowler', 'leap'),
    freeSpinToMakeRequestTriggered: () => set('prowler', 'leap'),
  },
});
