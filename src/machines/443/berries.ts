import { both, inFreeSpin, type Spin } from '../../machine/answer.ts';
import { inMode } from '../../machine/kit/detectors.ts';
import { changes } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, remove, set } from '../../machine/screen.ts';
import { panel } from '../../machine/steps/panel.ts';

/** In one kind of free spins the bear shakes wild berries from the bushes, in the other they roll over the reels. */
export const [shaking, rolling] = [0, 1] as const;
export const bearScene = 'slot/popups/IntroRandomWild1/scene.object';

const fullscreen = ({ freeSpins: { mode } }: Spin) => `fullscreen_${mode === rolling ? 'hills' : 'bushes'}`;

/** Each kind of free spins has a place of its own. */
export const fullscreens = feature({
  play: {
    freeSpinsBegin: (spin) => spin.freeSpins.first && play(fullscreen(spin), 'show'),
    freeSpinsRestore: (spin) => set(fullscreen(spin), 'static'),
    freeSpinsEnd: (spin) => play(fullscreen(spin), 'hide'),
  },
});

/** The bear stands up and shakes the bushes, and then the berries fall. */
export const shakes = feature({
  when: both(inFreeSpin, inMode(shaking)),
  model: changes,
  play: {
    // Whoever sees wilds on their way can't stop the reels.
    duringReelsStop: (found) => found.length > 0 && panel.off,
    afterReelsStop: (found) => found.length > 0 && [add(bearScene), play(bearScene, 'show'), remove(bearScene)],
  },
});
