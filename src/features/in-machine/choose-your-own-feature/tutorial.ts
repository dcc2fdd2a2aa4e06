import type { SceneNode } from '../../../engine/nodes/node.ts';
import { middleIn } from '../../../framework/motion/motion.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { keepBeside } from '../../../framework/toolkit/tip-position.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial, type TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import { build, fetchAssets, holder, loadView, sceneView, states } from '../../../framework/views/view.ts';
import { type Host, IFrames } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { forever, move, par, play, type Step, wait } from '../../../runtime/steps.ts';
import { FeatureChoice } from './events.ts';

const log = logger('ChooseYourOwnFeature', Category.FEATURE);
export const tutorialType = 'choose-your-own-feature';
const stepsCount = 3;

const StepView = sceneView('FeatureChoice/Tutorial2/step_2_scene@.object', {
  tooltip: states('firstTimeTooltip', 'hide', 'show1', 'show3'),
  hand: holder('hand'),
});

const HandTip = sceneView('FeatureChoice/Tutorial2/sceneHandTip.object', {});

/** What the steps switch off and on in the popup. */
interface TutorialControls {
  readonly modes: SceneNode;
  readonly go: SceneNode;
  /** The one that adds free spins, as the chosen mode shows it. */
  plus(): SceneNode;
  allowSpinButtons(areAllowed: boolean): void;
}

/** Whether the player is still to learn how it goes. Without the pictures for it, they find out by themselves. */
export async function hasTutorials(host: Host): Promise<boolean> {
  if (!(await checkTutorial(host, tutorialType, 'Local', stepsCount))) return false;
  const isLoaded = await fetchAssets(host, 'FeatureChoice');
  if (!isLoaded) log.error('CYOF - tutorial is unavailable or assets loading is failed.');
  return isLoaded;
}

async function showTooltip(host: Host, layer: SceneNode, state: 'show1' | 'show3') {
  const view = await build(host, StepView, layer);
  view.hand.visible = false;
  await host.animate(play(view.tooltip, state));
}

const fingers = ['Right_flick_thumb_bone', 'Right_flick_middle_bone', 'Right_slection_index_bone'];

/** The hand presses, again and again; the index finger, which comes last, bends most. */
function press(hand: SceneNode): Step {
  const tips = fingers.flatMap((name) => hand.find(`${name}02`)?.find(`${name}03`) ?? []);
  const bend = (part: number, ms: number) =>
    par(move(hand, { scale: 1 - 0.08 * part }, ms), ...tips.map((tip, i) => move(tip, { angle: part * (8 + 9 * i) }, ms)));
  return forever(bend(1, 180), bend(0, 260), wait(500));
}

/** Choose a mode, add free spins, buy. */
export async function playTutorial(host: Host, { modes, go, plus, allowSpinButtons }: TutorialControls): Promise<void> {
  const modeStep: TutorialStep = {
    highlight: [modes],
    beforeActivate: () => void (modes.enabled = false),
    async view(me, layer) {
      await showTooltip(me, layer, 'show1');
      modes.enabled = true;
    },
    until: FeatureChoice.selectionChanged,
    deInitialize: () => void (modes.enabled = true),
  };
  const handStep: TutorialStep = {
    async view(me, layer) {
      const [{ hand }, { root: tip }] = await Promise.all([build(me, StepView, layer), loadView(me, HandTip)]);
      layer.add(tip);
      keepBeside(me, tip, plus());
      hand.layout = undefined; // its parts have their places by now
      const follow = () => {
        const { x, y } = middleIn(hand.parent!, plus());
        hand.place(x, y, 0, 0);
        hand.angle = me.get(Screen).isUpright ? 56 : -24; // on no other button
      };
      follow();
      me.on(me.get(IFrames), follow); // the player may turn the phone
      me.start((one) => one.animate(press(hand)));
    },
    until: () => ({ button: plus() }),
  };
  const buyStep: TutorialStep = {
    beforeActivate() {
      allowSpinButtons(false);
      go.enabled = false;
    },
    async view(me, layer) {
      await showTooltip(me, layer, 'show3');
      go.enabled = true;
    },
    until: { button: go },
    deInitialize() {
      allowSpinButtons(true);
      go.enabled = true;
    },
  };
  await tutorial(host, tutorialType, 'Local', [modeStep, handStep, buyStep]);
}
