import { inFreeSpin, type Spin } from '../../machine/answer.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { type Medal, medalNames } from '../../machine/kit/medals.ts';
import { meter } from '../../machine/kit/meter.ts';
import type { Feature } from '../../machine/machine.ts';
import { onlyProgressive, progressive } from '../../machine/progressive.ts';

export const runner = 14;
/** So many coins of one series win each medal. */
export const marks = { bronze: 8, silver: 16, gold: 24 } as const;

const track = meter({
  name: 'relay',
  icons: [runner],
  during: ['freeSpin'],
  prizes: Object.fromEntries(Object.entries(marks).map(([medal, mark]) => [mark, { deal: medal }])),
  moveMs: 500,
  reach: (cells, node) => flyCopies(cells, node, { hasTrail: true }),
});
/** The one whose mark this free spin has passed. */
export function medalIn(spin: Spin): Medal | undefined {
  const { progress, delta, finalProgress } = progressive(spin, onlyProgressive(spin));
  const before = progress - delta;
  return inFreeSpin(spin) ? medalNames.findLast((medal) => before < marks[medal] && marks[medal] <= finalProgress) : undefined;
}

const isRunning = (spin: Spin) => spin.next === 'freeSpin';

/** In free spins coins with a runner fly to the track, which begins anew with each series. In regular spins they only lie there. */
export const relay: Feature = {
  ...track,
  init: ({ spin }) => isRunning(spin) && track.init,
  freeSpinsBegin: ({ spin }) => spin.freeSpins.first && track.init,
  afterReelsStop: ({ spin }) => inFreeSpin(spin) && track.afterReelsStop,
};
