import { shows, type Spin } from '../../machine/answer.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { feature } from '../../machine/machine.ts';
import { topMostHolder } from '../../machine/presentation.ts';
import { add, move, play, playSound, remove } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { sum } from '../../runtime/numbers.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { compass } from './icons.ts';

/** So many can be on their way, each a little later than the one before. */
const [mostFlying, flyMs, apartMs] = [17, 450, 95];
export const pin = 'pin_flyIcon';

/** Copies of the icons fly to the pin above the map. */
export const flyToPin = (cells: readonly string[]): Step<Slot> =>
  par(
    ...cells.slice(0, mostFlying).map((cell, i) => {
      const as = `fly_${i}`;
      return [
        wait(apartMs * i),
        add(flyIconScene, { as, on: cell, holder: topMostHolder }),
        move(as, pin, flyMs, 0.2),
        remove(as),
        play(pin, 'colect'),
      ];
    }),
  );

const voiceoverChance = 0.25;
/** Somebody comments on every fourth of them. The reels choose, so an answer always sounds the same. */
export const voiceover = feature({
  when: shows(compass),
  play: { afterReelsStop: ({ reels }: Spin) => sum(reels.flat()) % (1 / voiceoverChance) === 0 && playSound('fly_voiceover_0') },
  brings: { sounds: { fly_voiceover_0: '493/halloo' } },
});
