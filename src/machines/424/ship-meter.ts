import { foundBySpin, type Spin } from '../../machine/answer.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { levelsField } from '../../machine/kit/meter.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { add, play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import { tween } from '../../runtime/steps.ts';

export const anchor = 14;
export const scene = 'slot/progressBar/scene.object';
export const holder = 'ship_holder';
/** So many anchors send the ship to the next position. */
export const size = 25;

/** Each bet has one of its own. */
const ofBets = eachBet(levelsField({ name: 'ship', source: 0 }), { current: int });

export function shipProgress(spin: Spin) {
  const { progress, size: told, isJustFinished, finalProgress } = progressive(spin, 0);
  const progressSize = told || size;
  const previousProgressValue = ofBets.before(spin)?.current ?? (spin.before ? progressive(spin.before, 0).progress : 0);
  return {
    previousProgressValue,
    currentProgressValue: progress,
    finalProgressValue: finalProgress,
    progressSize,
    isFinished: isJustFinished,
    delta: spin.before ? progress - previousProgressValue : 0,
  };
}
type Progress = ReturnType<typeof shipProgress>;

const bar = 'ship';
const show = (value: number, { progressSize }: Progress) => [
  setText(`${bar}.value`, `${value}/${progressSize}`),
  setText(`${bar}.level`, value / progressSize),
];
const showChosen = (now: Progress, m: Slot) => show(ofBets.isTold(m.spin) ? ofBets.chosen(m).current : now.currentProgressValue, now);
const sail =
  ({ previousProgressValue: from, finalProgressValue: to, progressSize }: Progress): Step<Slot> =>
  (m) =>
    tween(500, (part) => m.screen.text(`${bar}.level`, String((from + (to - from) * part) / progressSize)));

/** Anchors fill it in regular spins. */
export const shipMeter = feature({
  model: (spin) => ({ now: shipProgress(spin), anchors: foundBySpin(spin, anchor) }),
  play: {
    init: ({ now }, m) => [add(scene, { as: bar, holder }), showChosen(now, m)],
    betChosen: ({ now }, m) => showChosen(now, m),
    beforeWinLines: ({ now, anchors }) =>
      (now.delta !== 0 || now.isFinished) && [
        flyCopies(anchors, bar),
        sail(now),
        show(now.finalProgressValue, now),
        now.isFinished ? play(bar, 'win') : set(bar, 'grow'),
        show(now.currentProgressValue, now),
      ],
  },
  takes: [anchor],
  brings: { pictures: { [anchor]: 'anchor' } },
});
