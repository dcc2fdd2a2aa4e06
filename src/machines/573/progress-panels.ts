import { cells, keyOf, type Spin } from '../../machine/answer.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { tooltipStates } from '../../machine/kit/tooltips.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { flight, play, playSound, set, stopSound } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list } from '../../runtime/record.ts';
import { par, type Step, unlessSkipped, wait } from '../../runtime/steps.ts';
import { triggers } from './icons.ts';

export const steps = 5;
export const flyScene = 'slot/progress/fly.object';
export const surpriseScene = 'slot/popups/surprise_bonus/scene.object';

/** Until a bar sounds, for each step that it can reach. */
const stepSoundDelays = [
  [1160, 750, 580, 370, 250],
  [870, 620, 500, 370, 250],
] as const;
const winSoundDelay = 2000;
const stepSoundMs = 400;
/** Whoever skips the bar doesn't want to hear it either. */
const hear = (sound: string, ms = 0): Step<Slot> => unlessSkipped(playSound(sound), wait(ms));
export const tooltipNames = ['grove_popup', 'panda_popup'] as const;
const tooltips = tooltipNames.map((node) => tooltipStates(node));
const showTooltips = () => tooltips.map(({ show }) => show);

export interface Panel {
  readonly panel: number;
  readonly step: number; // that it has reached
  readonly size: number; // the step that fills it
  readonly hasMoved: boolean;
  readonly from: readonly string[];
}
/** Each bet has bars of its own, if the server tells them. */
const ofBets = eachBet('panels', { steps: list(int) });
/** A full panel stays full until the next spin, or has begun anew in the same answer. */
const panelsIn = (spin: Spin): Panel[] => {
  const before = ofBets.before(spin);
  return triggers.map((icon, panel) => {
    const { progress, size: told, delta: sinceLast, isJustFinished } = progressive(spin, panel);
    const delta = before ? progress - (before.steps[panel] ?? 0) : sinceLast;
    const size = Math.min(told || steps, steps);
    const step = isJustFinished ? size : Math.min(progress, size);
    const wasFull = progress - delta >= size;
    const hasMoved = isJustFinished || delta > 0 || (wasFull && delta < 0 && progress > 0);
    return { panel, step, size, hasMoved, from: cells(spin, icon).map(keyOf) };
  });
};
export const isFull = (spin: Spin): boolean => panelsIn(spin).some(({ step, size, hasMoved }) => hasMoved && step === size);

/** What has landed flies in, the bar climbs, and sounds when it has arrived there. */
export const buildProgressIncreaseAnimation = ({ panel, step, size, from }: Omit<Panel, 'hasMoved'>): Step<Slot> => {
  const [bar, stepSound, winSound] = [`progress_bar_${panel}`, `progress_step_${panel}`, `progress_win_${panel}`];
  const sounds = [
    wait(stepSoundDelays[panel]![step - 1]!),
    stopSound(stepSound),
    hear(stepSound, stepSoundMs),
    step === size && [wait(winSoundDelay - stepSoundMs), stopSound(winSound), hear(winSound)], // it goes on under the surprise
  ];
  return (
    step > 0 && [
      par(...from.map((cell) => flight(flyScene, { from: cell, to: `panel_${panel}`, ms: 520 }))),
      par(play(bar, `step_${step}`), sounds),
      stopSound(stepSound),
      set(bar, `static_${step}`),
    ]
  );
};

const moved = (spin: Spin) => panelsIn(spin).filter(({ hasMoved }) => hasMoved);
const progress: Step<Slot> = ({ spin }) => par(...moved(spin).map(buildProgressIncreaseAnimation));
const isBesideScatters = (spin: Spin) => spin.was !== 'bonus' && spin.freeSpins.won > 0 && !isFull(spin);
/** While the scatters that win free spins are shown. */
export const progressBesideScatters: Step<Slot> = ({ spin }) => isBesideScatters(spin) && progress;
const rest = (spin: Spin) => panelsIn(spin).map(({ panel, step }) => set(`progress_bar_${panel}`, `static_${step}`));
const restAfterBonus = (spin: Spin) => panelsIn(spin).map(({ panel, step, size }) => set(`progress_bar_${panel}`, `static_${step % size}`));

const restAtBet: Step<Slot> = (m) =>
  ofBets.isTold(m.spin) &&
  triggers.map((_, panel) => set(`progress_bar_${panel}`, `static_${(ofBets.chosen(m).steps[panel] ?? 0) % steps}`));

const surprise: Step<Slot> = [
  (m) => m.screen.open(surpriseScene),
  play(`${surpriseScene}.popup`, 'anim'),
  (m) => m.screen.close(surpriseScene),
  triggers.map((_, panel) => stopSound(`progress_win_${panel}`)),
];

/** Two bars beside the reels fill with icons of their own. A full one opens the bonus. */
export const progressPanels = feature({
  play: {
    // A full bar whose bonus is still to come stays full.
    init: (spin) => [rest(spin), spin.next === 'spin' && restAtBet],
    betChosen: () => restAtBet,
    initToIdleTriggered: showTooltips,
    initToBonusRecoveryTriggered: showTooltips,
    beforeReelsStart: () => tooltips.map(({ smoothlyHide }) => smoothlyHide),
    // In auto spin nobody waits for it: the lines are shown meanwhile.
    beforeWinLines: (spin, { auto }) => (!auto || isFull(spin)) && !isBesideScatters(spin) && progress,
    duringWinLines: (spin, { auto }) => auto && !isFull(spin) && !isBesideScatters(spin) && progress,
    bonus: (spin) => isFull(spin) && spin.was !== 'start' && surprise,
    // The bonus is over. Until then its bar stays full.
    scatterEntered: restAfterBonus,
  },
  takes: triggers,
  brings: {
    converters: [ofBets.keep],
    sounds: { progress_step_0: 'scatter-2', progress_step_1: 'scatter-3', progress_win_0: 'win-3', progress_win_1: 'win-3' },
  },
});
