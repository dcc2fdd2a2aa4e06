/*
 * Answers requests for the active boosters and carries each new set to the lower bar, the settings
 * and the notifications. A request, a refresh and the end of a booster all write to the same
 * shared state, and that change makes `announce` run for the new set.
 */
import { feature } from '../../../framework/feature.ts';
import { bonusBoosters } from '../../../lobby/bottom-bar/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { at } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { BoosterRewards } from '../../../store/rewards/api.ts';
import { INotificationsScheduler } from '../../permissions/push-notifications/api.ts';
import { getActiveBoosters } from './active.ts';
import { type ActiveBoosters, Boosters, boosters, BoostersSettings } from './api.ts';

/** For as long as these are the active ones. */
function announce(host: Host, active: ActiveBoosters): void {
  const { bonanza, pipvault } = active;
  const shown = host.get(bonusBoosters);
  const isGoldenPipvault = pipvault?.isGolden ?? false;
  // A kind that isn't active gets `undefined` here, which takes its old end out of the bar; the
  // bar's other values stay.
  shown.value = { ...shown.value, bonanzaUntil: bonanza?.endsAt, pipvaultUntil: pipvault?.endsAt, isGoldenPipvault };
  host.get(BoostersSettings).CurrentActive = Object.keys(active);
  for (const kind of ['bonanza', 'pipvault'] as const) {
    const { [kind]: booster, ...others } = active;
    if (!booster) continue;
    host.get(INotificationsScheduler).scheduleBoosterNotification({ kind, endsAt: booster.endsAt });
    // Takes out just the booster that has ended. If both run and the bonanza ends first, the state
    // becomes `{ pipvault }` and is announced again.
    host.on(at(booster.endsAt), () => void (host.get(boosters).value = others));
  }
}

export default feature({
  always: [
    answer(Boosters, { getActiveBoosters }),
    answer(BoosterRewards, { refresh: async (host) => void (await getActiveBoosters(host)) }),
    (host) => stateSwitch(host, host.get(boosters), announce),
  ],
});
