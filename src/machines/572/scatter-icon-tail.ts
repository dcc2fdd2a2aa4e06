import { cells, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { playOnce, reelStands } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

interface Configuration {
  readonly icons: readonly number[];
  readonly path: string;
}
export const tail = 'slot/scatterTail/scene.object';

/** Sparks trail behind these icons as they come to rest. */
export const scatterIconTail = ({ icons, path }: Configuration) =>
  feature({
    play: {
      duringReelsStop: (spin) =>
        par(...cells(spin, ...icons).map((cell) => [reelStands(cell), playOnce(path, 'show', { on: keyOf(cell) })])),
    },
  });
