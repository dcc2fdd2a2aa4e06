import { event, topic } from '../../../runtime/bus.ts';

/** A flamingo skates round a ring of prizes, as far as two dice say. Spins lay the prizes out, and the throw is bought. */
export const RollerWins = topic('GB.RollerWins', { openArena: event('OpenRollerWinsArena') });
