import { areaOf } from '../../machine/answer.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { playOnce } from '../../machine/screen.ts';

export const visitorScene = 'slot/visitor/scene.object';

/** Somebody comes down the chimney before the free spins begin. */
export const visitor = feature({
  play: {
    freeSpinsBegin: (spin) =>
      spin.freeSpins.first && playOnce(visitorScene, 'show', { on: areaOf(columnsIn(spin).flat()), holder: topMostHolder }),
  },
});
