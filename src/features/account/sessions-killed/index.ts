import { feature } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { message } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';

const SessionsKilled = message('sessions.killed', {});

/** The player decides when to come back: two devices that did so by themselves would throw each other out for ever. */
async function tell(host: Host): Promise<void> {
  await host.next(SessionsKilled);
  await host.at(host.get(Screen).errors).show(GenericPopup, {
    title: words(host, 'sessions_killed_title'),
    lines: [words(host, 'sessions_killed_text')],
    buttons: [words(host, 'btnNameReconnectText')],
    close: false,
  });
  host.get(Session).end();
}

export default feature({ always: [tell] });
