import { Touches } from '../../../engine/input/touch.ts';
import { holdNotices } from '../../../framework/screen/hold-notices.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { back, build, sceneView, states } from '../../../framework/views/view.ts';
import { IN_MACHINE_ONBOARDING_ID, Onboarding } from '../../../lobby/top-bar/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { play } from '../../../runtime/steps.ts';

const UnlockFeaturesView = sceneView('Onboarding/Tutorial/UnlockFeatures/sceneHaveFun.object', {
  haveFun: states('haveFun', 'show', 'hide'),
});

/** The guide is leading the player into their first machine. */
export const isGuided = perSession(() => ({ value: false }));

export async function sayHaveFun(host: Host): Promise<void> {
  holdNotices(host);
  const { haveFun } = await build(host, UnlockFeaturesView);
  // Wherever the tap goes, it also does there what it always does: the first spin needs no second one.
  const [how] = await host.choice({ over: haveFun.raised('step_completed'), tapped: host.get(Touches).ended, back });
  if (how !== 'over') await host.animate(play(haveFun, 'hide'));
}

/** In the first machine the guide tells what playing unlocks, and goes by themselves. */
export async function unlockFeatures(host: Host): Promise<void> {
  const guided = host.get(isGuided);
  if (!guided.value) return;
  guided.value = false;
  const onboarding = { onboardingId: IN_MACHINE_ONBOARDING_ID };
  host.publish(Onboarding.started, onboarding);
  const complete = host.own(() => host.publish(Onboarding.completed, onboarding));
  await interrupt(host, { rank: 'recovery', in: ['GAME'] }, sayHaveFun).finally(complete);
}
