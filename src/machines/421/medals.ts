import { wait } from '../../runtime/steps.ts';
import { cells, keyOf } from '../../machine/answer.ts';
import { fly } from '../../machine/kit/icons.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { play, set } from '../../machine/screen.ts';

export const medal = 13;
export const medalsNeeded = 5;
export const medalsProgressiveId = 0;
export const places = Array.from({ length: medalsNeeded }, (_, i) => i);
const channel = 'medals';

const show = (count: number) => places.map((place) => set(`medal_${place}`, place < count ? 'won' : 'open'));

/** They are pinned on when all wins have been shown. The last one brings a special spin. */
export const medals = feature({
  model: (spin) => {
    const { progress, isJustFinished, delta } = progressive(spin, medalsProgressiveId);
    return {
      count: isJustFinished ? medalsNeeded : progress,
      left: progress,
      isNew: delta !== 0 || isJustFinished,
      spin,
      found: cells(spin, medal).map(keyOf),
    };
  },
  play: {
    init: ({ left }) => show(left),
    afterWinLines: ({ count, left, isNew, spin, found }, m) =>
      (isNew || spin.lines.length > 0) && [
        isNew &&
          (() =>
            m.beside(channel, [fly(found, 'medals'), show(count), play('medals', count === medalsNeeded ? 'full' : 'more'), show(left)])),
        m.channels.finished(channel),
        wait(1000),
      ],
  },
  takes: [medal],
  brings: { pictures: { [medal]: 'medal' } },
});
