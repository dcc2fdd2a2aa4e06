import type { timerParts } from '../../../framework/views/kit-views.ts';
import type { View } from '../../../framework/views/view.ts';
import { at, clock, countdown, timeLeftText } from '../../../runtime/clock.ts';
import { hours } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { clanChestsSettings } from './settings.ts';

const lastCallMs = hours(1);

/** Counts down to the end of the cycle. In its last moments the timer goes, so that nobody waits for the second. */
export async function showCycleTimer(host: Host, view: View<typeof timerParts>, cycleEnd: number): Promise<void> {
  view.timer.visible = false;
  const { maxRemainingCycleTimeToHideTimerSec } = await host.ask(clanChestsSettings);
  const until = cycleEnd - maxRemainingCycleTimeToHideTimerSec * 1000;
  if (clock.now() >= until) return;
  view.timer.visible = true;
  countdown(host, {
    to: () => cycleEnd,
    tick(left) {
      view.timeLeft.text = timeLeftText(host, left); // days alone, since the clan's card is narrow
      view.timer.state = left < lastCallMs ? 'urgent' : 'calm';
    },
  });
  host.on(at(until), () => void (view.timer.visible = false));
}
