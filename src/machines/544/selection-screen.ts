import { sendSetting } from '../../machine/kit/bus.ts';
import { writeOffered } from '../../machine/kit/offered.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, tap, setText, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { reels } from '../../machine/steps/reels.ts';
import { toldOnce } from '../../machine/wire/records.ts';
import { Category, logger } from '../../runtime/log.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { featureModes, inMode, modeOf, withSeriesMultiplier } from './modes.ts';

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
    setText(`${modesButton}.value`, freeSpinsValue[0] ?? ''),
    setText(`${modesButton}.multiplier`, (freeSpinsMultiplier[0] ?? 1) > 1 ? `×${freeSpinsMultiplier[0]}` : ''),
  ];
};

const showTransition = (index: number): Step<Slot> =>
  withPopup(transitionScene, [set(`${transitionScene}.mode`, `mode_${index}`), play(`${transitionScene}.popup`, 'show')]);

const closed = featureModes.length;

/** Who has a mode may also leave things as they are. */
const select: Step<Slot> = (m) => {
  const { currentMode, index: before } = modeOf(m.spin);
  const hasMode = currentMode !== '';
  let chosen = closed;
  const items = featureModes.map((_, index) => `${selectionScene}.item_${index}`);
  return [
    withPopup(selectionScene, [
      set(`${selectionScene}.btn_close`, hasMode ? 'show' : 'hide'),
      items.map((item, index) => set(item, index === before ? 'active' : 'default')),
      writeOffered(items, () => true),
      par(
        play(`${selectionScene}.popup`, 'show'),
        tap(hasMode ? [...items, `${selectionScene}.btn_close`] : items, (choice) => (chosen = choice)),
      ),
    ]),
    () => chosen !== closed && (chosen === before ? showTransition(before) : change(chosen)),
  ];
};

const showError: Step<Slot> = [set(errorTooltip, 'show'), wait(2500), set(errorTooltip, 'hide')];

/** Without an answer the old mode stays, and who has none is asked again. What the server refuses is told, too. */
const change =
  (index: number): Step<Slot> =>
  (m) => {
    const { key } = featureModes[index]!;
    const before = modeOf(m.spin).currentMode;
    let isRefused = true;
    const change = sendSetting({ route: selectRoute, args: { featureMode: key } }, (answer) => {
      isRefused = false;
      if (!answer) {
        log.warn(`Feature mod wasn't changed, key: ${key}, response is null`);
        return before ? showError : select;
      }
      m.spin = inMode(m.spin, answer, index);
      return before && modeOf(m.spin).currentMode === before ? showError : [showMode, reels.open, showTransition(index)];
    });
    return [change, () => isRefused && showError];
  };

/** The player chooses what free spins are like, when they sit down for the first time and whenever they tap the button. */
export const selectionScreen = feature({
  play: {
    init: () => showMode,
    initToIdleTriggered: (spin) => !modeOf(spin).currentMode && locked(select),
    afterReelsStop: () => showMode,
  },
  brings: { converters: [toldOnce('featureModeState'), withSeriesMultiplier], buttons: { [modesButton]: select } },
});
