import { feature } from '../../machine/machine.ts';
import { popup } from '../../machine/screen.ts';

export const retriggerScene = 'slot/popups/freespins/more.object';

/** More free spins within a series are told without stopping it. */
export const retrigger = feature({
  play: {
    show: ({ freeSpins }) => !freeSpins.first && freeSpins.won > 0 && popup(retriggerScene, { txt_freeSpins: `+${freeSpins.won}` }, []),
  },
});
