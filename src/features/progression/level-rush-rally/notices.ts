import { noticeView, showNotice } from '../../../lobby/notifications/api.ts';
import { at, clock, timeText } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { plural, words } from '../../../runtime/words.ts';
import { openRally } from './rally.ts';
import { shownRally } from './state.ts';

const Notice = noticeView('LevelRushRallyIcon/sceneNotice.object');

/** A tap leads to the race. */
async function notify(host: Host, title: string, line: string): Promise<void> {
  if (await showNotice(host, Notice, title, line)) await openRally(host);
}

/** Before the time of a milestone is up. */
const hurryBeforeMs = minutes(10);

/** In a machine: how many levels are left after each new one, and that time runs out. */
export function rallyNotices(host: Host): void {
  const [shown, purse] = [host.get(shownRally), host.get(wallet)];
  const milestone = mapped(shown, ({ current }) =>
    current?.status === 'RUNNING' ? `${current.challengeId} ${current.currentMilestone.index}` : undefined,
  );
  stateSwitch(host, milestone, async (me, isRunning) => {
    const run = shown.value.current;
    if (!isRunning || !run) return;
    const { endDate, finishLevel } = run.currentMilestone;
    let { level } = purse.status;
    me.on(purse.changed, ({ level: now }) => {
      if (now <= level) return;
      level = now;
      const left = finishLevel - now;
      if (left > 0) me.start((one) => notify(one, words(one, 'rally_title'), plural(one, 'rally_levelsLeft_{0}', left)));
    });
    if (endDate - hurryBeforeMs > clock.now()) await me.next(at(endDate - hurryBeforeMs));
    if (endDate > clock.now())
      await notify(me, words(me, 'rally_hurryTitle'), words(me, 'rally_hurry', finishLevel, timeText(endDate - clock.now())));
  });
}
