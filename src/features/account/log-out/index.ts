import { feature } from '../../../framework/feature.ts';
import { menuItem } from '../../../lobby/api.ts';
import { logOut } from './api.ts';

export default feature({ always: [(host) => menuItem(host, { id: 'log-out', icon: 'leave', caption: 'log_out', open: logOut })] });
