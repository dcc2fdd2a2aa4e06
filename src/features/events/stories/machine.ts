import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../../framework/toolkit/popups.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { MachinesBottomPanel, noSlotActivity, openMachine, slotActivitySync } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { at, clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { untold, updating } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable, reaches } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { Gate } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { orShowLater, showLaterUnlessTaken, type Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { contactSupport } from '../../support/service-popups/api.ts';
import { Stories } from './api.ts';
import { ChoiceUnlocked, StoriesServer, type StoryState, type StoryStep, storyOf } from './server.ts';
import { storyProgress } from './state.ts';
import { StepPopup } from './step.ts';
import { skinOf } from './theme.ts';

const log = logger('StoriesMachineController', Category.FEATURE);
const lockId = 'Stories';
const unlockedWithinMs = 5000;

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
  host.get(storyProgress).value = { ...progress, steps: mission.steps };
  host.publish(Stories.progressChanged, progress);
}

function tellChoice(host: Host, machineId: number, { stepId, chapterIndex, question }: StoryStep, choiceId: string): void {
  const choices = question?.choices ?? [];
  const made = {
    SelectedChoice: choices.findIndex(({ id }) => id === choiceId),
    TotalChoices: choices.length,
    StepId: stepId,
    MachineId: machineId,
    GroupType: question?.type ?? '',
    ChapterIndex: chapterIndex,
  };
  host.publish(Stories.choiceMade, made);
  logEvent(host, 'STORIES_CHOICE_MADE', {
    selected_choice: String(made.SelectedChoice),
    total_choices: String(made.TotalChoices),
    step_id: stepId,
    game_id: String(machineId),
    group_type: made.GroupType,
    chapter_index: String(chapterIndex),
  });
}

/** Tells the story of the open machine: a step at a time, whenever the reels rest. */
export async function tellStory(host: Host): Promise<void> {
  const { machine } = await openMachine(host);
  const story = storyOf({ machineId: machine });
  const resting = slotActivitySync(host, noSlotActivity);
  await host.ask(story);
  const now = host.get(story);
  await reaches(host, now, ({ state }) => state !== undefined); // it may begin while the player is here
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
    const taken = showLaterUnlessTaken(host, rewards);
    try {
      await interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) =>
        showWinningPopup(me, { title: words(me, 'stories_reward'), skuLayout: rewards }),
      );
      taken();
    } finally {
      log.debug('HandleChoiceRewards -> Lock');
      lock();
    }
  };
  const submitChoiceAndProceed = async (stepId: string, choiceId: string) => {
    const choose = updating(story, StoriesServer.choose, ({ state }) => (state ? { state } : untold));
    const pay = (me: Host) => me.ask(choose, { machineId: machine, stepId, choiceId });
    const { rewards } = await orShowLater(host, pay, (answer) => answer.rewards);
    await handleChoiceRewards(rewards);
  };
  /** If the server doesn't hear of it, the player is told and may choose again. */
  const submit = async (stepId: string, choiceId: string) => {
    lock();
    try {
      await submitChoiceAndProceed(stepId, choiceId);
    } catch (err) {
      if (host.ended) throw err;
      await showErrorPopup(host, { err });
    } finally {
      unlock();
    }
  };

  /** The server says when a paid choice is open. Some don't, so the story itself is asked. */
  const takeBought = async (stepId: string, choiceId: string) => {
    const isMoved = () => now.value.state?.step?.stepId !== stepId;
    await telling.run((me) => Promise.race([me.next(at(clock.now() + unlockedWithinMs)), reaches(me, now, isMoved)]));
    if (isMoved()) return;
    const { state } = await telling.wait(now.refresh());
    const bought = state?.step?.question?.choices.find(({ id }) => id === choiceId);
    if (!isMoved() && free.isOpen && bought && !bought.locked) await submit(stepId, choiceId);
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
  const telling = host.child();
  host.on(Stories.stop, async () => {
    telling.end();
    host.get(storyProgress).value = undefined;
    await contactSupport(host, 'popups_title_OopsWithDots', 'somethingWentWrong');
    host.publish(Stories.stopped);
  });
  answer(Stories, { isCutSceneInProgress: () => isPlaying.value })(host);

  let isPostponed = false;
  const follow = () => now.value.state && tellProgress(host, machine, now.value.state, isPostponed);
  now.watch(telling, follow);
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
  await fetchAssets(telling, 'GlimStories');
  for (;;) {
    const { state } = await reaches(telling, now, (value) => value.state?.step !== undefined);
    const step = state!.step!;
    await resting(telling);
    const told = await play(telling, step, state!);
    if (!told) return host.publish(Stories.stop); // it can't be shown
    const { answer: chosen } = told;
    if (typeof chosen === 'object' && 'boughtId' in chosen) await takeBought(step.stepId, chosen.boughtId);
    else if (typeof chosen === 'object') {
      tellChoice(host, machine, step, chosen.choiceId);
      await submit(step.stepId, chosen.choiceId);
    }
    // The server may have gone on already. Until it does, the player can come back to the step.
    const isHere = ({ state: at }: typeof now.value) => at?.step?.stepId === step.stepId;
    if (isHere(now.value)) {
      isPostponed = chosen !== 'TOLD';
      follow();
      await telling.run((me) => Promise.race([me.next(Stories.resume), reaches(me, now, (value) => !isHere(value))]));
      isPostponed = false;
      follow();
    }
    await free.wait(telling);
  }
}
