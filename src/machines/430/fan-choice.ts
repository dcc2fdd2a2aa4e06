import { own, type Spin } from '../../machine/answer.ts';
import { isPromotionEnabled } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, tap, text, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list } from '../../runtime/record.ts';
import { race, type Step, wait } from '../../runtime/steps.ts';

export const scene = 'slot/popups/freespinsGame/scene.object';
/** By mode: the more symbols turn over, the fewer free spins. */
export const spinsByMode = [15, 10, 7] as const;

const choiceIn = own('choiceTypeFreeSpinsItems', list({ id: int }));

export const gameCraze = 'game_craze';
/** For scenes with that sign. */
export const crazeTexts = (spin: Spin) => (isPromotionEnabled(spin) ? { [gameCraze]: { state: 'show' } } : {});

/** The chosen fan opens, the others close, and then it is up to the player when the free spins begin. */
function choose(spin: Spin): Step<Slot> {
  const ids = choiceIn(spin).map(({ id }) => id);
  const buttons = ids.map((_, i) => `${scene}.item_${i}`);
  const startButton = `${scene}.btn_start`;
  let selected = 0;
  return withPopup(scene, [
    set(`${scene}.popup`, 'show'),
    isPromotionEnabled(spin) && set(`${scene}.${gameCraze}`, 'show'),
    tap(buttons, (i) => (selected = i)),
    (m) => m.ask({ choice: ids[selected] ?? 0 }),
    () => play(buttons[selected]!, `win${ids[selected]}`),
    ({ spin: { freeSpins } }) => text(`${buttons[selected]}.txt_freeSpins`, freeSpins.won),
    () => buttons.map((button, i) => i !== selected && set(button, `hide${ids[i]}`)),
    set(startButton, 'intro'),
    ({ auto }) => (auto ? race(tap([startButton]), wait(1500)) : tap([startButton])),
  ]);
}

export const fanChoice = feature({
  when: ({ next }) => next === 'bonus',
  play: { bonus: choose },
  brings: { miniGame: 'fanChoice' },
});
