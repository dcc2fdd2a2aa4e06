import { checkTutorial, skipTutorial } from '../../../../framework/tutorial/progress.ts';
import { type TutorialStep, tutorial, useTutorial } from '../../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../../runtime/host.ts';
import type { Watchable } from '../../../../runtime/observable.ts';
import { words } from '../../../../runtime/words.ts';
import type { Chest, PartyInfo } from '../party.ts';
import { progressInfo } from '../pass/pass.ts';

const tutorialTypes = { pods: 'mega-pods', pass: 'mega-pods-pass' } as const;

const PodsSteps = { PODS_TIMER: 0, PODS_ACTIVATE: 1, PODS_COUNTDOWN: 2 } as const;
const look = { fade: 0.9, fadeMs: 300 } as const;

/** Explains pods when the player has the first one: how it is started, and later how it is opened. */
export async function teachPods(host: Host, info: Watchable<PartyInfo>, tab: Watchable<string>): Promise<void> {
  const step = (key: string, highlight: string): TutorialStep => ({
    ...look,
    text: words(host, key),
    highlight: [highlight],
    activation: 'manual',
  });
  const steps = [
    step('party_tutorialTimer', 'slots'),
    { ...step('party_tutorialActivate', 'activateBtn'), until: { button: 'activateBtn' } },
    { ...step('party_tutorialCollect', 'collectBtn'), until: { button: 'collectBtn' } },
  ];
  if (!(await checkTutorial(host, tutorialTypes.pods, 'Local', steps.length))) return;
  const controller = useTutorial(host, tutorialTypes.pods, 'Local', steps);
  let [isReadyStepShown, isOnPods] = [false, false];
  let chests: readonly Chest[] = [];
  const teach = () => {
    const has = (status: string) => chests.some((one) => one.status === status);
    if (!isOnPods) return;
    if (has('READY_TO_COLLECT')) {
      controller.tryActivateStep(PodsSteps.PODS_COUNTDOWN);
      isReadyStepShown = true;
    } else if (isReadyStepShown && chests.some(({ slot, status }) => slot === 0 && status !== 'EMPTY')) {
      controller.tryDeactivateStep(PodsSteps.PODS_COUNTDOWN);
      isReadyStepShown = false;
    }
    if (!has('READY_TO_ACTIVATE')) return;
    controller.tryActivateStep(PodsSteps.PODS_TIMER);
    controller.tryActivateStep(PodsSteps.PODS_ACTIVATE);
  };
  info.watch(host, (now) => {
    chests = now?.chests ?? [];
    teach();
  });
  tab.watch(host, (open) => {
    isOnPods = open === 'Pods';
    teach();
  });
  await controller.observe();
}

/** The season's own bubble tells of its pass, where the operators have drawn one. */
export function teachPass(host: Host): Promise<boolean> {
  const assetId = progressInfo(host)?.assetId;
  return tutorial(host, tutorialTypes.pass, 'Local', [
    {
      ...look,
      text: words(host, 'party_tutorialPass'),
      ...(assetId && { bubbleImage: { assetId, assetName: 'bubble_pass_1' } }),
      highlight: ['passTable'],
      bubbleAt: 'Top',
      bubbleOffset: { x: 4, y: 0 },
    },
  ]);
}

export async function skipTutorials(host: Host): Promise<void> {
  for (const type of Object.values(tutorialTypes)) await skipTutorial(host, type, 'Local');
}
