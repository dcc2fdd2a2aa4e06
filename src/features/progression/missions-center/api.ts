import { event, topic } from '../../../runtime/bus.ts';

export const MissionsCenter = topic('GB.MissionsCenter', { open: event('OpenMissionsCenter') });
