import { areaOf, type Spin } from '../../machine/answer.ts';
import { changes } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, remove, set } from '../../machine/screen.ts';
import { locked } from '../../machine/steps/panel.ts';

/** A tower of fire, which is wild. */
export const flame = 3;
export const addedScene = 'slot/popups/wildsAdded/scene.object';

const wasAdded = (spin: Spin) => changes(spin).some(({ fromIcon, toIcon }) => toIcon === flame && fromIcon !== flame);

/** The dragon says that it is going to breathe fire. */
export const wildsAdded = feature({
  when: wasAdded,
  play: {
    beforeWinLines: ({ fields, playing }) => {
      const reels = fields[playing[0]!]!;
      const on = areaOf([
        { reel: 0, line: 0 },
        { reel: reels.length - 1, line: reels[0]!.length - 1 },
      ]);
      return locked(
        add(addedScene, { on }),
        play(`${addedScene}.wildAdded`, 'show'),
        set(`${addedScene}.wildAdded`, 'default'),
        remove(addedScene),
      );
    },
  },
});

export const messenger = 'messenger';

/** A knight on the turret keeps watch for as long as free spins run, and blows his horn at their end. */
export const watch = feature({
  play: {
    beginFreeSpinsExited: ({ freeSpins }) => freeSpins.first && set(messenger, 'show'),
    freeSpinsRestore: () => set(messenger, 'show'),
    endOfFreeSpinsEntering: () => set(messenger, 'showEnd'),
  },
});
