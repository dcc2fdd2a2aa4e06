import type { SceneNode } from '../../../engine/nodes/node.ts';
import { resolveTutorialService } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { flag } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { words } from '../../../runtime/words.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { TowersServer } from './server.ts';
import { isResumed, lastStep, stepCells } from './tutorial-script.ts';

const log = logger('TowersTutorial', Category.FEATURE);
export const tutorialType = 'towers';

const progressOf = (host: Host) => resolveTutorialService(host, tutorialType, 'Remote', lastStep);

export interface Onboarding {
  readonly initialStep: number;
  readonly rewards: readonly Sku[];
}

/** What the tutorial needs, or nothing where there is none to play. A failure leaves the player with the real board. */
export async function prepareOnboarding(host: Host): Promise<Onboarding | undefined> {
  const settings = await host.ask(gameSettings('TOWERS', { isTutorialEnabled: flag }));
  if (!settings?.isTutorialEnabled) return undefined;
  try {
    const progress = progressOf(host);
    if (!(await host.wait(progress.hasTutorial()))) return undefined;
    const initialStep = await host.wait(progress.getActiveStep());
    if (!isResumed(initialStep)) return undefined;
    const { rewards } = await host.ask(TowersServer.tutorialRewards);
    return { initialStep, rewards };
  } catch (error) {
    if (host.ended) throw error;
    return void log.error('Failed to prepare onboarding', error);
  }
}

export const completeStep = (host: Host, step: number): Promise<void> => progressOf(host).processStep(Math.min(step + 1, lastStep));

/** One step speaks. Where the player captures a tower, it waits for a tap on that; the others go on with any tap. */
export const showStep = (host: Host, step: number, towers: readonly SceneNode[]): Promise<unknown> => {
  const cell = stepCells[step];
  const playsItself = step === 3 || step === 5;
  const target = cell === undefined || playsItself ? undefined : towers[cell];
  return tutorial(host, tutorialType, 'AlwaysAvailable', [
    { text: words(host, `towers_step${step}`), ...(target && { highlight: [target], finger: target, until: { button: target } }) },
  ]);
};
