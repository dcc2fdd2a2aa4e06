import { event, topic } from '../../../runtime/bus.ts';

/** An event of a few days: missions one after the other, each with a prize. */
export const PrizeCraze = topic('GB.PrizeCraze', { openArena: event('OpenPrizeCrazeArena') });
