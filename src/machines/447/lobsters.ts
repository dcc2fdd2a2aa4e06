import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { vibrate } from '../../machine/kit/vibration.ts';
import { feature } from '../../machine/machine.ts';
import { play, playSound, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

export const lobster = 12;
/** So many on one net win a jackpot each, and the last ones shake the boat. */
export const jackpotFor: Readonly<Record<number, string>> = { 5: 'mini', 6: 'minor', 7: 'major', 8: 'grand' };
export const [minCountForWinAnim, minCountForVibration] = [5, 6];
/** From so many on, the player is counting along. */
const countsFrom = 3;
export const counterOf = (field: number): string => `catch_${field}`;

/** Each net is counted aloud, lobster by lobster. */
const count = (spin: Spin, field: number): Step<Slot> => {
  const found = cells({ ...spin, playing: [field] }, lobster).map(keyOf);
  return (
    found.length >= countsFrom && [
      set(counterOf(field), 'show'),
      found.map((cell, i) => [
        setText(`${counterOf(field)}.txt_count`, i + 1),
        playSound(`lobster_${Math.min(i + 1, 8)}`),
        i + 1 >= minCountForVibration && vibrate(),
        play(cell, 'win'),
        set(cell, 'default'),
      ]),
      found.length >= minCountForWinAnim && play(counterOf(field), 'win'),
    ]
  );
};

export const iconCount = feature({
  play: {
    beforeReelsStart: (_: Spin, { machine }) => machine.fields!.map((_, field) => set(counterOf(field), 'hide')),
    afterReelsStop: (spin) => spin.was !== 'bonus' && spin.playing.map((field) => count(spin, field)),
  },
  takes: [lobster],
  brings: { sounds: Object.fromEntries([1, 2, 3, 4, 5, 6, 7, 8].map((i) => [`lobster_${i}`, `447/snap-${i}`])) },
});
