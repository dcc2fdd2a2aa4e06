import { feature } from '../../machine/machine.ts';
import { playOnce } from '../../machine/screen.ts';
import { locked } from '../../machine/steps/panel.ts';

export const waveScene = 'slot/transitions/retrigger.object';

/** More free spins come in with a wave that washes over the reels. */
export const tide = feature({
  play: { freeSpinsBegin: ({ freeSpins }) => !freeSpins.first && locked(playOnce(waveScene, 'show')) },
});
