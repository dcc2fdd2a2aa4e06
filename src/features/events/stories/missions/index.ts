/** The mission that leads to the next step of a story, beside the reels. */

import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { feature } from '../../../../framework/feature.ts';
import { fill } from '../../../../framework/screen/outlets.ts';
import { showTip } from '../../../../framework/toolkit/tooltip.ts';
import { rows } from '../../../../framework/views/rows.ts';
import { build, button, counted, holder, label, progress, sceneView, states } from '../../../../framework/views/view.ts';
import { MachineRightSlot } from '../../../../machine/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { reaches } from '../../../../runtime/observable.ts';
import { move } from '../../../../runtime/steps.ts';
import { plural, words } from '../../../../runtime/words.ts';
import { Stories } from '../api.ts';
import { storyProgress } from '../state.ts';
import { calculateProgressStep, getActualProgress, getRelativeProgressPercentage, getRelativeProgressValue } from './progress.ts';

const IconView = sceneView('GlimStories/FeatureWidget/sceneStoryIcon@.object', {
  open: counted(button('storyBtn')),
  calls: holder('storyCalls'),
  bar: progress('storyProgress'),
  text: label('storyProgressTxt'),
  steps: holder('storySteps'),
});
const StepView = sceneView('GlimStories/FeatureWidget/sceneMissionStep.object', { step: states('missionStep', 'ahead', 'reached') });

async function storyIcon(host: Host, into: SceneNode): Promise<void> {
  const story = host.get(storyProgress);
  await reaches(host, story, (now) => now !== undefined);
  const view = await build(host, IconView, into);
  const marks = rows(host, view.steps, StepView, (mark, { isReached }: { id: number; isReached: boolean }) => {
    mark.step.state = isReached ? 'reached' : 'ahead';
  });
  story.watch(host, (now) => {
    view.open.visible = now?.IsActive ?? false;
    if (!now) return;
    const { IsPostponed, Progress, Goal, steps } = now;
    view.calls.visible = IsPostponed;
    const progress = getActualProgress(Goal, Progress);
    host.start((me) => me.animate(move(view.bar, { value: IsPostponed ? 1 : getRelativeProgressValue(progress, Goal) }, 400)));
    const reached = calculateProgressStep(steps, Progress);
    marks.show(steps.map((step, id) => ({ id, isReached: step <= reached })));
    view.text.text = IsPostponed ? words(host, 'stories_goOn') : `${getRelativeProgressPercentage(progress, Goal)}%`;
  });
  host.on(view.open.tapped, () => {
    const { IsPostponed = false, Goal = 0, Progress = 0 } = story.value ?? {};
    if (IsPostponed) return host.publish(Stories.resume);
    return showTip(host, view.open, plural(host, 'stories_mission_{0}', Math.max(0, Goal - Progress)), 4000);
  });
}

export default feature({ game: [fill(MachineRightSlot, storyIcon, 1)] });
