import { event, topic } from '../../../runtime/bus.ts';

export const BetIndex = topic('GB.BetIndex', { openArena: event('OpenBetIndexArena') });
