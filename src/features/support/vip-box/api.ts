import { request, topic } from '../../../runtime/bus.ts';

export const VipBox = topic('GB.VipBox', { open: request('OpenVipBox') });
