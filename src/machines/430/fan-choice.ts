import { own, type Spin } from '../../machine/answer.ts';
import { isPromotionEnabled } from '../../machine/kit/detectors.ts';
import { countOf, offeredIn } from '../../machine/kit/offered.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setValue, tap, setText, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list } from '../../runtime/record.ts';
import { race, type Step, wait } from '../../runtime/steps.ts';

export const scene = 'slot/popups/freespinsGame/scene.object';
/** By mode: the more symbols turn over, the fewer free spins. */
export const spinsByMode = [15, 10, 7] as const;

const choiceIn = own('choiceTypeFreeSpinsItems', list({ id: int }));
/** The mode that lies behind each fan. A server that names none offers them all. */
function modesIn(spin: Spin): readonly number[] {
  const offered = choiceIn(spin).map(({ id }) => id);
  return offered.length ? offered.slice(0, spinsByMode.length) : spinsByMode.map((_, mode) => mode);
}

export const gameCraze = 'game_craze';
/** For scenes with that sign. */
export const crazeTexts = (spin: Spin) => (isPromotionEnabled(spin) ? { [gameCraze]: { state: 'show' } } : {});

/** The chosen fan opens, the others close, and then it is up to the player when the free spins begin. */
function choose(spin: Spin): Step<Slot> {
  const modes = modesIn(spin);
  const fans = spinsByMode.map((_, i) => `${scene}.item_${i}`);
  const buttons = fans.slice(0, modes.length);
  const offered = offeredIn(spin);
  const startButton = `${scene}.btn_start`;
  let selected = 0;
  return withPopup(scene, [
    fans.map((fan, i) => {
      const mode = modes[i];
      return mode === undefined
        ? setValue(fan, { visible: false })
        : [set(`${fan}.offer`, `mode${mode}`), setText(`${fan}.txt_freeSpins`, countOf(offered[mode]))];
    }),
    set(`${scene}.popup`, 'show'),
    isPromotionEnabled(spin) && set(`${scene}.${gameCraze}`, 'show'),
    tap(buttons, (i) => (selected = i)),
    (m) => m.ask({ choice: modes[selected]! }),
    () => play(buttons[selected]!, `win${modes[selected]}`),
    ({ spin: { freeSpins } }) => setText(`${buttons[selected]}.txt_freeSpins`, freeSpins.won),
    () => buttons.map((button, i) => i !== selected && set(button, `hide${modes[i]}`)),
    set(startButton, 'intro'),
    ({ auto }) => (auto ? race(tap([startButton]), wait(1500)) : tap([startButton])),
  ]);
}

export const fanChoice = feature({
  when: ({ next }) => next === 'bonus',
  play: { bonus: choose },
  brings: { miniGame: 'fanChoice' },
});
