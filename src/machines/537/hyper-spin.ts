import { areaOf, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { stopsOf } from '../../machine/anticipation.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { add, playOnce, reelStands, remove, set } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';
import { scatter } from './modes.ts';

/** On a reel that makes the player wait, on the scatters for which that is, and on the reel when it stands. */
export const [hyperSpinScene, hyperSpinIcon, hyperSpinStoppedReel] = ['slot/reel.object', 'slot/icon.object', 'slot/stop.object'] as const;

/** While a third scatter is awaited, those that are there burn, and each reel ends its wait with a flash. */
export const hyperSpin = feature({
  play: {
    duringReelsStop: (spin: Spin, { machine }) => {
      const { slow } = stopsOf(machine, spin, 0);
      const landed = cells(spin, scatter).filter(({ reel }) => slow.length > 0 && !slow.includes(reel) && reel < slow[0]!);
      const columns = columnsIn(spin).filter(([top]) => slow.includes(top!.reel));
      return par(
        ...landed.map((cell) => {
          const as = `hyperIcon_${keyOf(cell)}`;
          return [reelStands(cell), add(hyperSpinIcon, { as, on: keyOf(cell) }), set(as, 'show')];
        }),
        ...columns.map((column) => [reelStands(column[0]!), playOnce(hyperSpinStoppedReel, 'anim', { on: areaOf(column) })]),
      );
    },
    afterReelsStop: (spin) => cells(spin, scatter).map((cell) => remove(`hyperIcon_${keyOf(cell)}`)),
  },
});
