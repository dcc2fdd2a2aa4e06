import { cells, keyOf, type Spin, triggers } from '../../machine/answer.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { fly } from '../../machine/kit/icons.ts';
import { levelsField } from '../../machine/kit/meter.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int } from '../../runtime/record.ts';

export const jar = 12;
export const jarsNeeded = 25;
export const collectionProgressiveId = 0;

const collectionName = 'CaravanCollection';
export const collectionScene = `slot/popups/freespins/${collectionName}/scene.object`;
export const collectionHolder = 'collection_holder';

const finishedProgress = triggers('FINISHED_PROGRESSIVE', { progress: int });

/** Each bet has one of its own. */
const ofBets = eachBet(levelsField({ name: 'collection', source: collectionProgressiveId }), { current: int });

/** A full collection may have begun anew already: what it had reached, its trigger tells, or -1 without a value. An answer without any progress leaves it at 0. */
export function collectionIn(spin: Spin): { readonly collectionProgressState: number; readonly collectionProgressChange: number } {
  const { progress, delta, isJustFinished } = progressive(spin, collectionProgressiveId);
  const mine = spin.triggers.filter(
    ({ targetType, targetId }) => targetType === 'PROGRESSIVE_FEATURE' && targetId === collectionProgressiveId,
  );
  const isTold = spin.states.some(({ featureType }) => featureType === 'PROGRESSIVE_FEATURE');
  const reached = isJustFinished ? (finishedProgress({ triggers: mine })[0]?.progress ?? -1) : progress;
  const before = ofBets.before(spin);
  return { collectionProgressState: isTold ? reached : 0, collectionProgressChange: before ? progress - before.current : delta };
}

const show = (progress: number, size: number) => [
  setText(`${collectionName}.value`, `${Math.max(0, progress)}/${size}`),
  setText(`${collectionName}.level`, Math.max(0, progress) / size),
];

const showChosen = ({ now, size }: { readonly now: number; readonly size: number }, m: Slot) =>
  show(ofBets.isTold(m.spin) ? ofBets.chosen(m).current : now, size);

/** Jars of saffron that a caravan is loaded with. All of them together call the next race. */
export const collection = feature({
  model: (spin) => {
    const { progress: now, size } = progressive(spin, collectionProgressiveId);
    return { ...collectionIn(spin), now, size: size || jarsNeeded, jars: cells(spin, jar).map(keyOf) };
  },
  play: {
    init: showChosen,
    betChosen: showChosen,
    afterReelsStop: ({ collectionProgressState: reached, collectionProgressChange: change, now, size, jars }) =>
      change !== 0 && [
        fly(jars, collectionName),
        show(reached, size),
        reached === now ? set(collectionName, 'grow') : play(collectionName, 'full'),
        show(now, size),
      ],
  },
  takes: [jar],
  brings: {
    pictures: { [jar]: 'saffron' },
    resources: { [collectionName]: { path: collectionScene, holderId: collectionHolder } },
  },
});
