import { orTellFailure } from '../../framework/popups/busy.ts';
import { aboveAll } from '../../framework/screen/place.ts';
import type { Host } from '../../runtime/host.ts';
import { orNothingOn, Unreachable } from '../../runtime/server.ts';
import { orAskAgain } from '../../store/rewards/api.ts';
import { type ChosenWedge, type GamePreview, type MiniGameParams, MiniGameServer } from './mini-games.ts';

/** What a game asks the server. Nothing, when no answer comes. */
export interface OneClickRequest {
  startMiniGameRequest(): Promise<GamePreview | undefined>;
  /** By the player's choice of a wedge, or without one by chance. When its answer gets lost, the player is told, and the same is asked for again. */
  miniGameActionRequest(wedgeId?: number): Promise<ChosenWedge | undefined>;
}

export const requestOf = (host: Host, { type, guid }: Pick<MiniGameParams, 'type' | 'guid'>): OneClickRequest => ({
  startMiniGameRequest: () => orNothingOn(host.ask(MiniGameServer.getGamePreview, { type, guid }), Unreachable),
  miniGameActionRequest(selection) {
    const ask = () =>
      selection === undefined
        ? host.ask(MiniGameServer.playRandomGame, { type, guid })
        : host.ask(MiniGameServer.playManualGame, { type, guid, selection });
    return orTellFailure(aboveAll(host), orAskAgain(host, ask));
  },
});
