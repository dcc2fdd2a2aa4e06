import { hasFlag } from '../../../framework/feature.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { type RemoteStep, tutorialRules } from './api.ts';
import { furthest } from './model.ts';
import { knownTutorials, type Progress, TutorialServer } from './server.ts';

/** What the player has done in this session, whether or not the server has heard of it. */
const done = perSession(() => new Map<string, Progress>());

/** Asked anew each time, since segments change while the player plays. Rules for all tutorials come first. */
export function isAvailable(host: Host, tutorialType: string): boolean {
  const rules = host.get(tutorialRules).value;
  const binding = [...rules.filter(({ types }) => !types), ...rules.filter(({ types }) => types?.includes(tutorialType))];
  return hasFlag(host, segments.TUTORIAL_FEATURE) && binding.every((rule) => rule.isAvailable(host, tutorialType));
}

export async function progressOf(host: Host, tutorialType: string): Promise<Progress> {
  const { tutorials } = await host.ask(knownTutorials);
  const told = tutorials.find((one) => one.tutorialType === tutorialType) ?? { tutorialType, position: 0, isCompleted: false };
  return furthest(host.get(done).get(tutorialType), told);
}

export const hasTutorial = async (host: Host, tutorialType: string): Promise<boolean> =>
  isAvailable(host, tutorialType) && !(await progressOf(host, tutorialType)).isCompleted;

/** It counts at once, and reaches the server even if the screen that tells it closes. */
export function record(
  host: Host,
  { tutorialType, position = 0, isCompleted = false }: Partial<Progress> & Pick<Progress, 'tutorialType'>,
) {
  const known = host.get(done);
  const progress = furthest(known.get(tutorialType), { tutorialType, position, isCompleted });
  known.set(tutorialType, progress);
  return host.get(Session).ask(TutorialServer.process, progress);
}

export async function filterAvailableSteps(host: Host, { steps }: { steps: readonly RemoteStep[] }) {
  const open: RemoteStep[] = [];
  for (const step of steps)
    if ((await hasTutorial(host, step.tutorialType)) && (await progressOf(host, step.tutorialType)).position < step.position)
      open.push(step);
  return { steps: open };
}
