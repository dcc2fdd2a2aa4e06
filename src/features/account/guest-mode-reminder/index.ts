import { md5 } from 'js-md5';
import { feature } from '../../../framework/feature.ts';
import { themes } from '../../../framework/look/theme.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { Machines } from '../../../machine/api.ts';
import { IGameSession } from '../../../net/session.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { Account } from '../account/api.ts';

/** The last session, as a digest of its id: the id itself would let anybody in who reads it. */
const Notes = saved({ 'GuestModeReminder.SessionId': text });

const remind = (host: Host, analyticsContent: string) =>
  host.ask(Account.remind, {
    titleLines: [words(host, 'guest_save_your'), words(host, 'guest_progress')],
    mascotType: 'Phone',
    analyticsContent,
  });

/** Once in each session but the very first. */
async function machineEntryReminder(host: Host): Promise<void> {
  const notes = host.get(Notes);
  const [before, now] = [notes['GuestModeReminder.SessionId'], md5(host.get(IGameSession).sessionId)];
  notes['GuestModeReminder.SessionId'] = now;
  if (before === '' || before === now) return;
  await host.next(Machines.ready);
  await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => remind(me, 'machine_entry'));
}

function guestWidget(host: Host): void {
  if (host.get(IGameSession).isAssociated) return;
  const look = { type: 'GUEST_MODE_REMINDER', title: 'guest_widget', logo: 'Account/owl', theme: themes.ocean } as const;
  showFeatureWidget(host, { ...look, open: (me) => remind(me, 'widget') }, new Observable({ action: words(host, 'guest_widget') }));
}

export default feature({ always: [machineEntryReminder, guestWidget] });
