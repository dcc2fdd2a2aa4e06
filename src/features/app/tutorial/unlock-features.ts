import { interrupt } from '../../../framework/interrupt.ts';
import { back, build, button, holder, sceneView } from '../../../framework/view.ts';
import { IN_MACHINE_ONBOARDING_ID, Onboarding } from '../../../lobby/top-bar/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';

const UnlockFeaturesView = sceneView('Onboarding/Tutorial/UnlockFeatures/sceneHaveFun.object', {
  haveFun: holder('haveFun'),
  fade: button('haveFunFade'),
});

/** The guide is leading the player into their first machine. */
export const isGuided = perSession(() => ({ value: false }));

export async function sayHaveFun(host: Host): Promise<void> {
  const { haveFun, fade } = await build(host, UnlockFeaturesView);
  await host.choice({ over: haveFun.raised('step_completed'), tapped: fade.tapped, back });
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
