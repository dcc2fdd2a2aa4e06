import { feature } from '../../machine/machine.ts';
import { play, set, tap, text, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { reels } from '../../machine/steps/reels.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type Step, wait } from '../../runtime/steps.ts';
import { featureModes, modeOf } from './modes.ts';

const log = logger('FeatureModes', Category.MACHINE);

export const selectRoute = 'selectMode';
export const modesButton = 'btn_modes';
export const [selectionScene, transitionScene] = ['slot/popups/modes/selection.object', 'slot/popups/modes/transition.object'];
export const errorTooltip = 'mode_error_tooltip';

/** Beside the reels: the mode, and what three scatters bring in it. */
const showMode: Step<Slot> = ({ spin }) => {
  const { index, freeSpinsValue, freeSpinsMultiplier } = modeOf(spin);
  return [
    set(`${modesButton}.mode`, index < 0 ? 'default' : `mode_${index}`),
    text(`${modesButton}.value`, index < 0 ? '' : freeSpinsValue[0]!),
    text(`${modesButton}.multiplier`, (freeSpinsMultiplier[0] ?? 1) > 1 ? `×${freeSpinsMultiplier[0]}` : ''),
  ];
};

const showTransition = (index: number): Step<Slot> =>
  withPopup(transitionScene, [set(`${transitionScene}.mode`, `mode_${index}`), play(`${transitionScene}.popup`, 'show')]);

const closed = featureModes.length;

/** Who has a mode may also leave things as they are. */
const select =
  (isOpenedByMachine: boolean): Step<Slot> =>
  (m) => {
    const before = modeOf(m.spin).index;
    let chosen = before;
    const items = featureModes.map((_, index) => `${selectionScene}.item_${index}`);
    const choices = before < 0 ? items : [...items, `${selectionScene}.btn_close`];
    return [
      withPopup(selectionScene, [
        set(`${selectionScene}.btn_close`, before < 0 ? 'hide' : 'show'),
        items.map((item, index) => set(item, index === before ? 'active' : 'default')),
        play(`${selectionScene}.popup`, 'show'),
        tap(choices, (choice) => (chosen = choice)),
      ]),
      () => chosen !== closed && (chosen === before ? showTransition(before) : change(chosen, isOpenedByMachine)),
    ];
  };

/** The server may keep the old mode. Without any, the player is asked again. */
const change = (index: number, isOpenedByMachine: boolean): Step<Slot> => {
  const { key } = featureModes[index]!;
  return [
    (m) => m.ask({ route: selectRoute, args: { featureMode: key } }),
    (m) => {
      const { currentMode, index: active } = modeOf(m.spin);
      if (currentMode === key) return [showMode, reels.open, showTransition(index)];
      log.warn(`Feature mod wasn't changed, key: ${key}, response is null`);
      return active < 0 ? isOpenedByMachine && select(true) : [set(errorTooltip, 'show'), wait(2500), set(errorTooltip, 'hide')];
    },
  ];
};

/** The player chooses what free spins are like, when they sit down for the first time and whenever they tap the button. */
export const selectionScreen = feature({
  play: {
    init: () => showMode,
    initToIdleTriggered: (spin) => modeOf(spin).index < 0 && locked(select(true)),
    afterReelsStop: () => showMode,
  },
  brings: { buttons: { [modesButton]: select(false) } },
});
