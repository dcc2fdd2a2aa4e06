import { type Step, wait } from '../../runtime/steps.ts';
import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { add, flight, money, play, playSound, remove, removeAll, set, stopSound, text } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { showCoins } from './jackpot-view.ts';
import { prizePoolOf } from './prize-pool.ts';

export const flyIconId = 13;
export const flyScene = 'slot/popups/FlyIcon/scene.object';
const [flying, standing] = ['flyIcons', 'stopIcons'];

const updateProgression = (spin: Spin): Step<Slot> => [text('txt_win_metter', money(prizePoolOf(spin))), showCoins(spin)];

const fly = (spin: Spin, found: readonly string[]): Step<Slot> => [
  wait(200),
  playSound('sound_fly'),
  found.map((cell) => flight(flyScene, { from: cell, to: 'pin_flyIcon', during: 'fly' })),
  stopSound('sound_fly'),
  updateProgression(spin),
  play('splash_after_fly', 'show'),
];

/** What stays in the cell of one that flies away. */
const greet = (found: readonly string[]): Step<Slot> =>
  found.map((cell) => [add(flyScene, { as: standing, on: cell }), set(standing, 'default'), play(standing, 'anim'), remove(standing)]);

/** Nobody waits for them; what is still in the air as the next reels start is there at once. */
export const flyIcons = feature({
  model: (spin: Spin) => ({ spin, found: cells(spin, flyIconId).map(keyOf) }),
  play: {
    init: ({ spin }) => text('txt_win_metter', money(prizePoolOf(spin))),
    beforeWinLines: ({ spin, found }, m) => {
      if (!found.length) return updateProgression(spin);
      m.beside(flying, fly(spin, found));
      m.beside(standing, greet(found));
      return undefined;
    },
    beforeReelsStart: ({ spin }, m) => {
      m.endBeside(flying);
      m.endBeside(standing);
      return [remove(standing), removeAll('flight_'), stopSound('sound_fly'), set('splash_after_fly', 'default'), updateProgression(spin)];
    },
  },
  takes: [flyIconId],
  brings: { sounds: { sound_fly: 'coins' } },
});
