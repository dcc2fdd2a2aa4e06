import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, button, counted, label, progress, sceneView, states } from '../../../framework/views/view.ts';
import { noticeTurn } from '../../../framework/widgets/notices.ts';
import { roughTimeWithSeconds } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { play } from '../../../runtime/steps.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { openRally } from './rally.ts';
import { shownRally } from './state.ts';

const Indication = sceneView('LevelRushRallyIcon/sceneIndication.object', {
  entrance: states('rallyEntrance', 'appear', 'shown'),
  open: counted(button('rallyIndicationBtn')),
  timeLeft: label('rallyTimeTxt'),
  levelsLeft: label('rallyLevelsTxt'),
  progress: progress('rallyProgress'),
});

export const IndicationSettings = saved({ HasSeenLevelRushRallyIndication: flag });
/** It makes its entrance once, not with each machine. */
const entrance = perSession(() => ({ isShown: false }));

/** In the upper bar: the time that is left, the levels to go, and the way to the next one. */
export function indication(host: Host, into: SceneNode): void {
  const [shown, purse, seen, settings] = [host.get(shownRally), host.get(wallet), host.get(entrance), host.get(IndicationSettings)];
  const milestone = mapped(shown, ({ current }) => (current ? `${current.challengeId} ${current.currentMilestone.index}` : undefined));
  stateSwitch(host, milestone, async (me, isRunning) => {
    const run = shown.value.current;
    if (!isRunning || !run) return;
    const { endDate, finishLevel } = run.currentMilestone;
    const view = await build(me, Indication, into);
    showTimeLeft(me, view.timeLeft, endDate, roughTimeWithSeconds);
    const update = () => {
      view.levelsLeft.text = String(Math.max(0, finishLevel - purse.status.level));
      view.progress.value = purse.status.progress;
    };
    me.on(purse.changed, update);
    update();
    me.on(view.open.tapped, () => openRally(me));
    if (seen.isShown) return void (view.entrance.state = 'shown');
    seen.isShown = true;
    await me.animate(play(view.entrance, 'appear'));
    if (settings.HasSeenLevelRushRallyIndication) return;
    await me.run(async (tip) => {
      await noticeTurn(tip, { type: 'rally', isUrgent: false });
      settings.HasSeenLevelRushRallyIndication = true;
      await showTip(tip, view.open, words(tip, 'rally_indicationTip', finishLevel), 5000);
    });
  });
}
