import { build, label, sceneView, states } from '../../../framework/views/view.ts';
import { clock, countdown } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { after } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import type { SocialBonusTriggerModel } from './model/records.ts';
import type { SocialLiftService } from './service.ts';

const Trigger = sceneView('SocialLiftModule/FloorFeature/game/sceneTrigger.object', {
  trigger: states('trigger', 'show', 'hide'),
  line: label('lineTxt'),
});

/** Tells who comes in its middle that there will be something to see. */
export const showRunningBonus = (host: Host, room: SocialLiftService): Promise<void> =>
  host.run(async (me) => {
    const view = await build(me, Trigger);
    view.line.text = words(me, 'socialLift_running');
    await me.animate(play(view.trigger, 'show'));
    if (room.runningBonus) await me.choice({ played: room.bonusPlayed, late: after(8000) });
    await me.animate(play(view.trigger, 'hide'));
  }) as Promise<void>;

/** Counts down to the team game. `line`: what the player can do until then. */
export const showTrigger = (host: Host, { userName, waiting }: SocialBonusTriggerModel, line: string): Promise<void> =>
  host.run(async (me) => {
    const view = await build(me, Trigger);
    const until = clock.now() + waiting;
    countdown(me, { to: () => until, tick: (left) => void (view.line.text = words(me, line, userName, Math.ceil(left / 1000))) });
    await me.animate(play(view.trigger, 'show'));
    await me.delay(Math.max(0, until - clock.now()));
    await me.animate(play(view.trigger, 'hide'));
  }) as Promise<void>;
