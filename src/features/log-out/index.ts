import { feature } from '../../framework/feature.ts';
import { menuItem } from '../../lobby/api.ts';
import type { Host } from '../../runtime/host.ts';
import { ExternalApi } from '../../shell/external-api.ts';

const leave = (host: Host) => host.get(ExternalApi).logOut();

export default feature({ always: [(host) => menuItem(host, { id: 'log-out', icon: 'person', caption: 'log_out', open: leave })] });
