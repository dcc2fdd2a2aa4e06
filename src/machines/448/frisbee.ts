import { cells, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { flight } from '../../machine/screen.ts';
import { cheer } from '../../machine/steps/win-lines.ts';

export const frisbee = 12;
/** On which it lands: all puppies on the others run after it. */
export const lastReel = 4;

/** The frisbee flies once over all reels, and the respins begin. */
export const fetching = feature({
  play: {
    respinsBegin: (spin) =>
      cells(spin, frisbee)
        .map(keyOf)
        .map((from) => [cheer([from]), flight({ icon: frisbee }, { from, to: 'respinCounter', ms: 900, bow: 0.7 })]),
  },
  takes: [frisbee],
  brings: { pictures: { [frisbee]: '448-frisbee' } },
});
