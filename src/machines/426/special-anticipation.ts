import { areaOf } from '../../machine/answer.ts';
import { stopsOf } from '../../machine/anticipation.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { playOnce } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par } from '../../runtime/steps.ts';

export const scene = 'slot/popups/anticipatorFeature/scene.object';

/** The fields on which reels would have made the player wait, once the answer is there. */
const worthWaiting = ({ machine, spin, state }: Slot) =>
  state === 'stop' ? spin.playing.filter((field) => stopsOf(machine, spin, field).slow.length > 0) : [];

/** Whoever stops the reels at once misses how they slow down: a shark shoots past instead. */
export const specialAnticipation = feature({
  play: {
    immediatelyStopExited: (spin, m) =>
      par(
        ...worthWaiting(m).map((field) => {
          const on = areaOf(columnsIn({ fields: spin.fields, playing: [field] }).flat());
          return playOnce(scene, 'show', { on, holder: `animIcon_holder_${field}` });
        }),
      ),
    afterReelsStop: (_, m) => m.channels.finished('stop'),
  },
});
