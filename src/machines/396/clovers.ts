import { cells, inFreeSpin, keyOf, type Spin } from '../../machine/answer.ts';
import { fly } from '../../machine/kit/icons.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { play, set, setText } from '../../machine/screen.ts';

export const clover = 15;
export const cloverProgressiveId = 5;
export const cloversNeeded = 7;

function cloversIn(spin: Spin) {
  const { progress: cloversCount, size, delta, isFilled: clearCounter } = progressive(spin, cloverProgressiveId);
  const flyIconInfos = inFreeSpin(spin) && delta > 0 ? cells(spin, clover).map(keyOf) : [];
  return { flyIconInfos, cloversCount, clearCounter, size: size || cloversNeeded };
}

const node = 'meter_clovers';
const show = ({ cloversCount, clearCounter, size }: ReturnType<typeof cloversIn>) => [
  setText(`${node}.value`, clearCounter ? '' : `${cloversCount}/${size}`),
  set(node, clearCounter ? 'full' : 'counting'),
];

/** In free spins they fly into their counter. A full one gives way to the wild that it brings. */
export const clovers = feature({
  model: cloversIn,
  play: {
    init: show,
    // The next series counts anew.
    freeSpinsEnd: (model) => show({ ...model, cloversCount: 0, clearCounter: false }),
    afterReelsStop: (model) => [
      model.flyIconInfos.length > 0 && [fly(model.flyIconInfos, node), play(node, model.clearCounter ? 'win' : 'grow')],
      show(model),
    ],
  },
  takes: [clover],
});
