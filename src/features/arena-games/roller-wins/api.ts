import { event, topic } from '../../../runtime/bus.ts';

export const RollerWins = topic('GB.RollerWins', { openArena: event('OpenRollerWinsArena') });
