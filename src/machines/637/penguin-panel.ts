import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { until } from '../../runtime/steps.ts';

export const [panel, panelMode] = ['penguinPanel', 'penguinPanel_mode'];
const update = 'penguinPanel update';

/** Beside the reels: what scatters are for, and in free spins what will be paid once more. */
export const penguinPanel = feature({
  play: {
    set: () => set(panel, 'default'),
    switchToFsMode: () => play(panelMode, 'freeSpins'),
    switchToRegularMode: () => play(panelMode, 'regular'),
    waitUpdateAnimation: () => until((m: Slot) => !m.channels.isPlaying(update)),
    startRewardAnimation: () => play(panel, 'reward'),
    init: ({ next }) => set(panelMode, next === 'freeSpin' ? 'freeSpins' : 'regular'),
    // It is glad of every scatter that lands, while the machine goes on.
    afterReelsStop: ({ freeSpins }, m) => freeSpins.won > 0 && (() => m.beside(update, play(panel, 'update'))),
  },
});
