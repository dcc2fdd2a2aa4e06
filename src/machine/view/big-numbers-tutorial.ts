import type { SceneNode } from '../../engine/nodes/node.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { checkTutorial, RemoteTutorials } from '../../framework/tutorial/progress.ts';
import { type TutorialStep, useTutorial } from '../../framework/tutorial/tutorial.ts';
import { isServed } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { words } from '../../runtime/words.ts';
import { AboveBetPanelEvents } from '../above-bet-panel/api.ts';

const log = logger('BigNumbersTutorial', Category.FEATURE);

const tutorialType = 'BIG_NUMBERS';
const [balanceNode, betNode] = ['coinsContainer', 'betField'];

export interface BalanceTooltip {
  readonly node: SceneNode;
  /** It stays until `forceHide`. */
  keepOpen(): void;
  forceHide(): void;
}

/** Introduces the shortened amounts, once. Its failure is nobody else's. */
export async function runBigNumbersTutorial(host: Host, tooltip: BalanceTooltip): Promise<void> {
  if (!isServed(host, RemoteTutorials.hasTutorial) || !(await checkTutorial(host, tutorialType, 'Remote'))) return;
  const dimmed = { fade: 0.9, fadeMs: 300, mascot: 'Left' } as const;
  const [greets, explains] = host.get(Screen).isUpright ? (['points', 'listens'] as const) : (['waves', 'cheers'] as const);
  const say = (step: string) => words(host, `big_numbers_${step}`);
  const steps: TutorialStep[] = [
    { ...dimmed, mascotPose: greets, text: say('BALANCE_EXPLANATION'), highlight: [balanceNode] },
    { ...dimmed, mascotPose: greets, text: say('BET_ALIGNMENT'), highlight: [balanceNode, betNode] },
    { ...dimmed, finger: balanceNode, highlight: [balanceNode], until: { inRect: balanceNode }, deInitialize: tooltip.keepOpen },
    {
      ...dimmed,
      mascotPose: explains,
      text: say('TOOLTIP_EXPLANATION'),
      highlight: [balanceNode, tooltip.node],
      keepFade: false,
      beforeActivate: tooltip.keepOpen,
    },
  ];
  await interrupt(host, { rank: 'news', in: ['GAME'] }, async (me) => {
    me.publish(AboveBetPanelEvents.onboarding, { isRunning: true });
    try {
      await me.wait(useTutorial(me, tutorialType, 'Remote', steps).observe());
    } catch (error) {
      if (!me.ended) log.warn(`Error during Big Numbers tutorial. ${String(error)}`);
    } finally {
      if (!tooltip.node.isDisposed) tooltip.forceHide();
      if (!host.ended) host.publish(AboveBetPanelEvents.onboarding, { isRunning: false });
    }
  });
}
