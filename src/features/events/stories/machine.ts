import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { MachinesBottomPanel, noSlotActivity, openMachine, slotActivitySync } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { Gate } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { contactSupport } from '../../app/service-popups/api.ts';
import { Stories } from './api.ts';
import { skinOf } from './look.ts';
import { ChoiceUnlocked, StoriesServer, type StoryState, type StoryStep, storyOf } from './server.ts';
import { storyProgress } from './state.ts';
import { StepPopup } from './step.ts';

const log = logger('StoriesMachineController', Category.FEATURE);
const lockId = 'Stories';

function tellProgress(
  host: Host,
  machineId: number,
  { mission, flamesAmount, chapterIndex, assetId, skin, step }: StoryState,
  isPostponed: boolean,
): void {
  const progress = {
    IsPostponed: isPostponed,
    ChapterIndex: chapterIndex,
    FlamesAmount: flamesAmount,
    IsActive: step !== undefined || mission.status === 'active',
    HolderId: 'storyBtn',
    Progress: mission.progress,
    Goal: mission.goal,
    AssetId: assetId,
    CharactersAssetId: '',
    WatermarkAssetId: '',
    Id: `${machineId}-${skinOf(skin)}`,
    CustomizationActions: [],
  };
  host.get(storyProgress).value = progress;
  host.publish(Stories.progressChanged, progress);
}

/** Tells the story of the open machine: a step at a time, whenever the reels rest. */
export async function tellStory(host: Host): Promise<void> {
  const { machine } = await openMachine(host);
  const story = storyOf({ machineId: machine });
  const { state: first } = await host.ask(story);
  if (!first) return;
  const now = host.get(story);
  const resting = slotActivitySync(host, noSlotActivity);
  const isPlaying = new Observable(false);
  /** Shut while the server hears of a choice: the next step waits for it, and so does the machine. */
  const free = new Gate(true);
  const lock = () => {
    free.isOpen = false;
    host.publish(MachinesBottomPanel.lock, lockId);
  };
  const unlock = () => {
    free.isOpen = true;
    host.publish(MachinesBottomPanel.unlock, lockId);
  };

  const handleChoiceRewards = async (rewards: readonly Sku[]) => {
    if (rewards.length === 0) return;
    log.debug('HandleChoiceRewards -> Unlock');
    unlock();
    try {
      await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) =>
        showWinningPopup(me, { title: words(me, 'stories_reward'), skuLayout: rewards }),
      );
    } finally {
      log.debug('HandleChoiceRewards -> Lock');
      lock();
    }
  };
  const submitChoiceAndProceed = async (stepId: string, choiceId: string) => {
    const { rewards } = await host.wait(
      now.take(
        (session) => session.ask(StoriesServer.choose, { machineId: machine, stepId, choiceId }),
        ({ state }) => ({ state }),
      ),
    );
    await handleChoiceRewards(rewards);
  };
  /** Answers whether the server has heard of it; if not, the player is told and may choose again. */
  const submit = async (stepId: string, choiceId: string) => {
    lock();
    try {
      await submitChoiceAndProceed(stepId, choiceId);
      return true;
    } catch (err) {
      if (host.ended) throw err;
      await showErrorPopup(host, { err });
      return false;
    } finally {
      unlock();
    }
  };

  host.on(ChoiceUnlocked, async ({ groupId, stepId, choiceId }) => {
    if (groupId !== String(machine))
      return log.info(`Choice unlocked not handled, wrong machine. Unlocked in: ${groupId} currently in: ${machine}`);
    log.debug('HandleChoiceUnlocked -> Lock');
    try {
      await submit(stepId, choiceId);
    } finally {
      log.debug('HandleChoiceUnlocked -> Unlock');
    }
  });
  host.on(Stories.stop, async () => {
    telling.end();
    await contactSupport(host, 'popups_title_OopsWithDots', 'somethingWentWrong');
    host.publish(Stories.stopped);
  });
  answer(Stories, { isCutSceneInProgress: () => isPlaying.value })(host);

  let isPostponed = false;
  const follow = () => now.value.state && tellProgress(host, machine, now.value.state, isPostponed);
  now.watch(host, follow);
  host.own(() => void (host.get(storyProgress).value = undefined));

  const play = async (me: Host, step: StoryStep, state: StoryState) => {
    isPlaying.value = true;
    try {
      // The player has won it with their spins.
      return await interrupt(me, { rank: 'reward', in: ['GAME'] }, (place) => place.show(StepPopup, { step, state, machineId: machine }));
    } finally {
      isPlaying.value = false;
    }
  };
  const telling = host.child();
  await fetchAssets(telling, 'GlimStories');
  for (;;) {
    const { state } = await reaches(telling, now, (value) => value.state?.step !== undefined);
    const step = state!.step!;
    await resting(telling);
    const told = await play(telling, step, state!);
    const chosen = told?.answer;
    isPostponed = true;
    if (typeof chosen === 'object') {
      const choices = step.question?.choices ?? [];
      host.publish(Stories.choiceMade, {
        SelectedChoice: choices.findIndex(({ id }) => id === chosen.choiceId),
        TotalChoices: choices.length,
        StepId: step.stepId,
        MachineId: machine,
        GroupType: step.question?.type ?? '',
        ChapterIndex: step.chapterIndex,
      });
      isPostponed = !(await submit(step.stepId, chosen.choiceId));
    }
    if (isPostponed) {
      follow();
      await telling.choice({ resumed: Stories.resume, moved: now.changed });
    }
    isPostponed = false;
    await free.wait(telling);
  }
}
