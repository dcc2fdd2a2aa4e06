import { feature } from '../../../framework/feature.ts';
import { Lobby } from '../../../lobby/api.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { type Entry, LogManager } from '../../../runtime/log.ts';
import { flag, int, maybe, text } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { parseCrashText } from './crash-text.ts';

/** What the player was doing. It is forgotten when they leave the game as one should. */
const LastSession = saved({ BehaviorSession: maybe({ machine: int, isHidden: flag, crash: text }) });

const crashTextOf = ({ message, tag, exception = '' }: Entry) => [message.replaceAll('\n', ' '), tag, exception].join('\n');

/** Keeps what is going on for the next start, which tells of a session that has ended on its own. */
function trackSession(host: Host): void {
  const stored = host.get(LastSession);
  const last = stored.BehaviorSession;
  if (last) {
    const { message = '', type = '', stackTrace = '' } = last.crash ? parseCrashText(last.crash) : {};
    logEvent(host, 'BEHAVIOR_SESSION_INTERRUPTED', {
      sort_of_interruption: last.crash ? 'CRASH' : last.isHidden ? 'BACKGROUND' : 'FOREGROUND',
      machine_id: last.machine,
      crash_message: message,
      crash_type: type,
      crash_stack: stackTrace,
    });
  }

  let now = { machine: 0, isHidden: false, crash: '' };
  let hasLeft = false; // browsers tell that a page is hidden when it has been left already
  const note = (change: Partial<typeof now>) => {
    now = { ...now, ...change };
    if (!hasLeft) stored.BehaviorSession = now;
  };
  const leave = () => {
    hasLeft = true;
    stored.BehaviorSession = undefined;
  };
  const comeBack = () => {
    hasLeft = false;
    note({});
  };
  note({});
  host.on(Machines.ready, ({ machine }) => note({ machine }));
  host.on(Lobby.opened, () => note({ machine: 0 }));
  host.own(LogManager.DEFAULT.addTarget('FATAL', 'FATAL', { write: (entry) => note({ crash: crashTextOf(entry) }) }));
  const hide = () => note({ isHidden: document.hidden });
  globalThis.addEventListener?.('pagehide', leave);
  globalThis.addEventListener?.('pageshow', comeBack);
  globalThis.document?.addEventListener('visibilitychange', hide);
  // A phone has no page to leave: an app that is put away may be closed without a word.
  globalThis.document?.addEventListener('pause', leave);
  globalThis.document?.addEventListener('resume', comeBack);
  host.own(() => {
    globalThis.removeEventListener?.('pagehide', leave);
    globalThis.removeEventListener?.('pageshow', comeBack);
    globalThis.document?.removeEventListener('visibilitychange', hide);
    globalThis.document?.removeEventListener('pause', leave);
    globalThis.document?.removeEventListener('resume', comeBack);
    leave();
  });
}

export default feature({ always: [trackSession] });
