import type { Host } from '../../runtime/host.ts';
import { type Form, type Of, reader } from '../../runtime/record.ts';
import type { RunningBonusGame } from '../api.ts';
import { bonusGameRequest, type MiniGameRequest, Play, Preview } from '../server.ts';

/** Asks whoever knows the rules of a game: the machine in which it is played, or the bonus service. */
export function requestFor<P extends Form = typeof Preview, C extends Form = typeof Play>(
  host: Host,
  { guid, request }: RunningBonusGame,
  preview = Preview as unknown as P,
  play = Play as unknown as C,
): MiniGameRequest<Of<P>, Of<C>> {
  if (!request) return bonusGameRequest(host, guid, preview, play);
  return {
    startMiniGameRequest: async () => reader(preview)(await request.startMiniGameRequest(), 'the mini game'),
    miniGameActionRequest: async (choice) => reader(play)(await request.miniGameActionRequest(choice), 'the choice in a mini game'),
  };
}
