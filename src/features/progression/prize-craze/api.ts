import { event, topic } from '../../../runtime/bus.ts';

export const PrizeCraze = topic('GB.PrizeCraze', { openArena: event('OpenPrizeCrazeArena') });
