import { feature } from '../../framework/feature.ts';
import { menuItem } from '../../lobby/api.ts';
import { logOut } from '../../net/api.ts';
import { IDevice } from '../../net/device.ts';
import { loginModes } from '../../net/login-modes.ts';
import { type Host, perSession } from '../../runtime/host.ts';

const session = perSession((host) => host);

/** On phones the scripts before the game know who is logged in: they forget him and ask anew. */
function leave(host: Host): void {
  const { edition, loginMode } = host.get(IDevice);
  if (edition === 'web') logOut(host.get(session));
  else document.dispatchEvent(new CustomEvent(loginMode === loginModes.FACEBOOK ? 'facebookLogout' : 'requestLogout'));
}

export default feature({ always: [(host) => menuItem(host, { id: 'log-out', icon: 'person', caption: 'log_out', open: leave })] });
