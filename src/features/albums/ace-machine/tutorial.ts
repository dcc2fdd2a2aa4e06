import { resolveTutorialService } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';

const log = logger('AceMachineTutorial', Category.FEATURE);

export const step = 'ACE_MACHINE_INTRO';

/** How the machine is played; the player is shown it once. */
export function aceMachineTutorial(host: Host) {
  const tutorial = resolveTutorialService(host, step, 'Remote', 1);
  return {
    async hasTutorial(): Promise<boolean> {
      const isAvailable = await host.wait(tutorial.hasTutorial());
      log.info(`Tutorial ${step} is ${isAvailable ? 'available' : 'not available'}`);
      return isAvailable;
    },
    completeCurrentStep: (): Promise<void> => host.wait(tutorial.processStep(1)),
  };
}
