import { popup } from '../../../framework/popups/popup.ts';
import { holder } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { playCutScene } from './cut-scene.ts';
import { isRealQuestion } from './model.ts';
import { type Answer, question } from './question.ts';
import type { StoryState, StoryStep } from './server.ts';

interface Told {
  readonly step: StoryStep;
  readonly state: StoryState;
  readonly machineId: number;
}

/** What we tell of a step. */
const fieldsOf = ({ step: { stepId, chapterIndex, runId }, machineId }: Told) => ({
  step_id: stepId,
  chapter_index: String(chapterIndex),
  run_id: runId,
  game_id: String(machineId),
});

/** One step of a story: people speak, then the player is asked how it goes on. */
export const StepPopup = popup(
  'GlimStories/sceneStory@.object',
  { content: holder('content') },
  async (view, told: Told, host: Host): Promise<{ readonly answer: Answer }> => {
    const { step } = told;
    const fields = fieldsOf(told);
    if (step.lines.length > 0)
      await host.run(async (me) => {
        const since = clock.now();
        const isSkipped = await playCutScene(me, view.content, told);
        logEvent(me, 'STORIES_CUT_SCENE_FINISHED', { ...fields, is_skipped: String(isSkipped) });
        logEvent(me, 'STORIES_CUT_SCENE_TIME_SPENT', { ...fields, time_ms: String(clock.now() - since) });
      });
    if (!step.question?.choices.length) return { answer: 'TOLD' };
    const asked = clock.now();
    const shown = () =>
      logEvent(host, 'STORIES_CUT_SCENE_LOADING_TIME', {
        ...fields,
        is_question: String(isRealQuestion(step)),
        time_ms: String(clock.now() - asked),
      });
    return { answer: await question(host, view.content, told, shown) };
  },
  { assets: 'GlimStories', showing: 'snapshotWithFadeBack', back: false },
);
