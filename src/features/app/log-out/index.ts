import { feature } from '../../../framework/feature.ts';
import { menuItem } from '../../../lobby/api.ts';
import { forgetLogin } from '../../../net/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { ExternalApi } from '../../../shell/external-api.ts';

function leave(host: Host): Promise<void> {
  forgetLogin(host);
  return host.get(ExternalApi).logOut();
}

export default feature({ always: [(host) => menuItem(host, { id: 'log-out', icon: 'person', caption: 'log_out', open: leave })] });
