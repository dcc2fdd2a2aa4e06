import { feature } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { closes } from '../../../framework/views/view.ts';
import { Lobby } from '../../../lobby/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { days, minutes } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag, int } from '../../../runtime/record.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';

export const AlarmsPermissionPopup = popup('AlarmsPermission/sceneAlarmsPermission@.object', {
  allow: closes('allowBtn', 'ALLOW'),
  later: closes('laterBtn', 'LATER'),
  close: closes('closeBtn', 'LATER'),
});

const Notes = savedOnDevice({ 'AlarmsPermission.AskAfter': int, 'AlarmsPermission.IsAccepted': flag });
const restMs = days(7);

/** When a bonus has just been collected, the player knows what the alarm would be for. Not at their first one. */
async function askForAlarms(host: Host): Promise<void> {
  const notes = host.get(Notes);
  const askAfter = (notes['AlarmsPermission.AskAfter'] ||= clock.now() + minutes(30));
  if (notes['AlarmsPermission.IsAccepted'] || clock.now() < askAfter) return;
  notes['AlarmsPermission.AskAfter'] = clock.now() + restMs;
  if ((await interrupt(host, { rank: 'offer' }, (me) => me.show(AlarmsPermissionPopup))) !== 'ALLOW') return;
  notes['AlarmsPermission.IsAccepted'] = true;
  await window.openGBNotificationSettings?.();
}

export default feature({ always: [(host) => host.on(Lobby.bonusCollected, () => askForAlarms(host))] });
