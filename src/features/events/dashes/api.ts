import { request, topic } from '../../../runtime/bus.ts';

export const DashesBar = topic('GB_DASHES_BAR_TOPIC', { openInfo: request('OPEN_INFO_NOTIFICATION') });
