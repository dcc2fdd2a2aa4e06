import { resolveTutorialService } from '../../../framework/tutorial/progress.ts';
import { type TutorialStep, useTutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';

export const arenaTutorialType = 'club-v2-arena';

const steps = [
  { text: 'club_tutorial_bar', highlight: ['classProgress'] },
  { text: 'club_tutorial_safe', highlight: ['safeBtn'] },
  { text: 'club_tutorial_benefits', highlight: ['contentContainer'] },
];

interface ClubTutorial {
  /** How many steps it has. */
  readonly length: number;
  /** Shows a step, and ends with it; at once where the player has seen it or the tutorial is over. */
  show(step: number): Promise<void>;
  /** Ends with the tutorial. */
  readonly over: Promise<void>;
}

/** Nothing for those who have seen it all. */
export async function clubTutorial(host: Host): Promise<ClubTutorial | undefined> {
  const progress = resolveTutorialService(host, arenaTutorialType, 'Local', steps.length);
  if (!(await progress.hasTutorial())) return undefined;
  const stepEnded = new Signal<number>();
  const controller = useTutorial(
    host,
    arenaTutorialType,
    'Local',
    steps.map((step, index): TutorialStep => ({
      ...step,
      text: words(host, step.text),
      activation: 'manual',
      deInitialize: () => stepEnded.emit(index),
    })),
  );
  let isOver = false;
  const over = controller.observe().finally(() => (isOver = true));
  return {
    length: steps.length,
    over,
    async show(step) {
      const current = isOver ? -1 : await progress.getActiveStep();
      if (current < 0 || current > step) return;
      const ended = new Promise<void>((done) => host.on(stepEnded, (index) => index >= step && done()));
      controller.tryActivateStep(step);
      await host.wait(Promise.race([ended, over]));
    },
  };
}
