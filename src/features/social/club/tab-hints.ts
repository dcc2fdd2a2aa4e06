/** When the club's tab speaks up by itself, in the lobby and in machines. */

import { Tabs } from '../../../lobby/tabs/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { at } from '../../../runtime/clock.ts';
import { hours, minutes } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { num, or, text } from '../../../runtime/record.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';
import { saved } from '../../../runtime/settings.ts';
import { club, progressOf } from './club.ts';
import type { ClubV2Info } from './server.ts';
import { safePointShare } from './theme.ts';

/**
 * The second value stands in where a setting is not given.
 */
const TabTooltipSettings = {
  tabTooltipProgressThresholdPercent: or(num, 80),
  tabTooltipDurationSeconds: or(num, 4),
  tabTooltipBeforeEndCycleMinutes: or(num, 48 * 60),
  tabTooltipPointsBeforeThreshold: or(num, 100),
};

/**
 * Turns the settings into the units that `hintFor` and the tooltip reckon in: 80 percent becomes
 * 0.8, 4 seconds 4000 ms, and 2880 minutes two days in ms. Without settings the falsy result is
 * passed on, and `tabHints` stops there.
 */
async function loadSettings(host: Host) {
  const settings = await host.ask(neededSettings('CLUB_V2_TAB', TabTooltipSettings));
  return (
    settings && {
      tabTooltipProgressThreshold: settings.tabTooltipProgressThresholdPercent / 100,
      tabTooltipDurationMs: settings.tabTooltipDurationSeconds * 1000,
      tabTooltipBeforeEndCycleMs: minutes(settings.tabTooltipBeforeEndCycleMinutes),
      tabTooltipPointsBeforeThreshold: settings.tabTooltipPointsBeforeThreshold,
    }
  );
}
type Settings = NonNullable<Awaited<ReturnType<typeof loadSettings>>>;

type TabHint = 'welcome' | 'timeIsUp' | 'almostThere';

/**
 * A month about to end without the safe point goes before a bar that is nearly full, so the
 * warning wins when both hold. `now` can be passed in to ask about another moment.
 */
export function hintFor(
  { status, pointsBar }: Pick<ClubV2Info, 'status' | 'pointsBar'>,
  settings: Settings,
  now = clock.now(),
): TabHint | undefined {
  const [progress, missing] = [progressOf(pointsBar), pointsBar.threshold - pointsBar.points];
  const isEnding = status.currentLevel > 0 && status.expirationTs - now <= settings.tabTooltipBeforeEndCycleMs;
  if (isEnding && progress < safePointShare) return 'timeIsUp';
  // Either measure is enough. With 3300 of 4000 points the share of 0.825 does it though 700 are
  // missing. A full bar has nothing missing and gets no hint.
  const isClose = progress >= settings.tabTooltipProgressThreshold || missing <= settings.tabTooltipPointsBeforeThreshold;
  return isClose && missing > 0 ? 'almostThere' : undefined;
}

/** Each hint comes once in a class and month. */
const Told = saved({ ClubV2TabHint: text });

/**
 * The club's data is awaited before its state is watched, so the loop starts with an `info` to
 * read.
 */
export async function tabHints(host: Host): Promise<void> {
  const settings = await loadSettings(host);
  if (!settings) return;
  await host.ask(club);
  const told = host.get(Told);
  stateSwitch(host, host.get(club), async (me, info) => {
    for (;;) {
      const hint = told.ClubV2TabHint === '' ? 'welcome' : hintFor(info, settings);
      // Names the hint, the class and the month, the last by its end in whole hours, so that small
      // shifts in the reckoned end don't repeat a hint. Outside the club the last part is 0, as
      // there is no month to tell apart.
      const key = `${hint} ${info.status.currentLevel} ${info.status.currentLevel && Math.round(info.status.expirationTs / hours(1))}`;
      if (hint && told.ClubV2TabHint !== key) {
        told.ClubV2TabHint = key;
        me.publish(Tabs.tooltip, { type: 'CLUB_V2', tooltipType: hint, durationMs: settings.tabTooltipDurationMs });
      }
      // The passing of time alone can call for `timeIsUp`, so the loop sleeps until the warning
      // period starts and looks again. Outside the club, or once that period has begun, there is
      // no such moment left to wait for.
      const ending = info.status.expirationTs - settings.tabTooltipBeforeEndCycleMs;
      if (info.status.currentLevel === 0 || ending <= clock.now()) return;
      await me.next(at(ending));
    }
  });
}
