import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showBadge, showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, button, counted, holder, label, sceneView } from '../../../framework/views/view.ts';
import { roughTimeWithSeconds } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { isOver, waitingStars } from './model.ts';
import { openLevelRush } from './popup.ts';
import { shownLevelRush } from './state.ts';

const Indication = sceneView('LevelRushIcon/sceneIndication.object', {
  open: counted(button('levelRushBtn')),
  timeLeft: label('levelRushTimeTxt'),
  badge: holder('levelRushBadge'),
});

/** In the upper bar: the time that is left, and how many stars wait. */
export function indication(host: Host, into: SceneNode): void {
  const shown = host.get(shownLevelRush);
  const running = mapped(shown, (challenge) => (challenge && !isOver(challenge) ? challenge.challengeId : undefined));
  stateSwitch(host, running, async (me, isRunning) => {
    const until = shown.value?.endsAt;
    if (!isRunning || !until) return;
    const view = await build(me, Indication, into);
    showTimeLeft(me, view.timeLeft, until, roughTimeWithSeconds);
    shown.watch(me, (now) => showBadge(view.badge, now ? waitingStars(now).length : 0));
    me.on(view.open.tapped, () => openLevelRush(me));
  });
}
