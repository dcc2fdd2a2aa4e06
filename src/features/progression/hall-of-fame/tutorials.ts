import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import type { ViewContext } from '../../../framework/screen/place.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { tutorial, type TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import { menuSync } from '../../../lobby/api.ts';
import { HallOfFameTabs, Tabs } from '../../../lobby/tabs/api.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { HallOfFame } from './api.ts';
import { getChallengesInfo } from './service.ts';

const log = logger('HallOfFameTutorial', Category.FEATURE);

/** Each is told once, and remembered under its name. */
export const tutorials = {
  TABS: 'hall-of-fame-tab',
  TABS_CONTENT: 'hall-of-fame-tab-content',
  TABS_CONTENT_PROMO_CHALLENGES: 'hall-of-fame-tab-promo',
  SLOTS_SMASH_TABS: 'hall-of-fame-tab-medal',
  ARENA: 'hall-of-fame-arena',
  ARENA_CONTINUED: 'hall-of-fame-arena-continued',
  ALL_TIME_ARENA: 'hall-of-fame-arena-records',
  SLOTS_SMASH_ARENA: 'hall-of-fame-arena-medals',
} as const;

const step = (host: Host, key: string, more: TutorialStep = {}): TutorialStep => ({
  text: words(host, `hallOfFame_tutorial_${key}`),
  ...more,
});

/** Over the player's place, which opens nothing else meanwhile. */
async function showWithLockedContext(host: Host, type: string, steps: readonly TutorialStep[]): Promise<boolean> {
  const place = host.place as ViewContext | undefined;
  if (!place?.isAlive) {
    log.error('Could not show tutorial. ViewContext is null or dead');
    return false;
  }
  const shown = await host.run(async (me) => {
    await me.acquire(place.lock(me));
    return tutorial(me, type, 'Local', steps);
  });
  return shown ?? false;
}

/** Upright the tabs stand elsewhere, and speak for themselves. */
const isUpright = (host: Host) => host.get(Screen).isUpright;

export function hallOfFameTutorials(host: Host): void {
  const menuClosed = menuSync(host);
  const atTab = async (me: Host, type: string, steps: readonly TutorialStep[]) => {
    if (isUpright(me)) return;
    await menuClosed(me);
    await interrupt(me, { rank: 'news', in: ['LOBBY', 'GAME'] }, (one) => tutorial(one, type, 'Local', steps));
  };

  const showTabsTutorial = async (me: Host, tabWidget: SceneNode, marks: readonly SceneNode[]) => {
    if (isUpright(me)) return;
    await atTab(me, tutorials.TABS, [step(me, 'tab', { highlight: [tabWidget, ...marks], finger: tabWidget })]);
    const open = () => me.publish(Tabs.forceOpen, { type: 'HALL_OF_FAME' });
    await atTab(me, tutorials.TABS_CONTENT, [step(me, 'content', { beforeActivate: open, highlight: ['tabCard'] })]);
  };
  let isMedalStepReady = false;

  answer(HallOfFameTabs, {
    async showTabsTutorial(me, { tabWidget, nodesToReparent }) {
      isMedalStepReady ||= !isUpright(me);
      await showTabsTutorial(me, tabWidget, nodesToReparent);
    },
  })(host);

  answer(HallOfFame, {
    showPromoChallengesTutorial: (me) =>
      atTab(me, tutorials.TABS_CONTENT_PROMO_CHALLENGES, [step(me, 'promo', { highlight: ['tabPlace'] })]),

    async showMedalTabTutorial(me, { isEligible }: { position: Vector2D; isEligible: boolean }) {
      if (!isMedalStepReady) return;
      await menuClosed(me);
      const text = isEligible ? 'medal' : 'medalBet';
      await tutorial(me, tutorials.SLOTS_SMASH_TABS, 'Local', [step(me, text, { highlight: ['medalItem'], finger: 'medalItem' })]);
    },

    async startArenaTutorial(me) {
      await showWithLockedContext(me, tutorials.ARENA, [step(me, 'arena'), step(me, 'challenges', { highlight: ['content'] })]);
      await showWithLockedContext(me, tutorials.ALL_TIME_ARENA, [step(me, 'records', { highlight: ['records'] })]);
    },

    async continueArenaTutorial(me) {
      const updateBalance = async () => {
        const { market } = await getChallengesInfo(me, false);
        if (market) me.publish(HallOfFame.marketPointsChanged, market.points);
      };
      // Whoever answers shows a step of their own before the last one.
      const handOver = () => isServed(me, HallOfFame.arenaTutorialHandover) && me.ask(HallOfFame.arenaTutorialHandover);
      await showWithLockedContext(me, tutorials.ARENA_CONTINUED, [
        step(me, 'trophies', { stepIndex: 3, highlight: ['challenges'] }),
        step(me, 'market', { stepIndex: 4, highlight: ['marketBtn'], deInitialize: updateBalance }),
        step(me, 'machines', { stepIndex: 5, highlight: ['tabs'] }),
        { stepIndex: 6, fade: false, run: handOver },
        step(me, 'end', { stepIndex: 7 }),
      ]);
    },

    async showSlotArenaTutorial(me) {
      if (await showWithLockedContext(me, tutorials.SLOTS_SMASH_ARENA, [step(me, 'medals', { highlight: ['machines'] })]))
        me.publish(HallOfFame.slotArenaTutorialDone);
    },
  })(host);
}
