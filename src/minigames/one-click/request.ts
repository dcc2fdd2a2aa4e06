import { type ChosenWedge, type GamePreview, type MiniGameParams, MiniGameServer } from '../../bonus/mini-games/api.ts';
import type { Host } from '../../runtime/host.ts';
import { Unreachable } from '../../runtime/server.ts';

/** What a game asks the server. Nothing, when no answer comes. */
export interface OneClickRequest {
  startMiniGameRequest(): Promise<GamePreview | undefined>;
  /** By the player's choice of a wedge, or without one by chance. */
  miniGameActionRequest(wedgeId?: number): Promise<ChosenWedge | undefined>;
}

async function orNothing<R>(answer: Promise<R>): Promise<R | undefined> {
  try {
    return await answer;
  } catch (error) {
    if (error instanceof Unreachable) return undefined;
    throw error;
  }
}

export const requestOf = (host: Host, { type, guid }: Pick<MiniGameParams, 'type' | 'guid'>): OneClickRequest => ({
  startMiniGameRequest: () => orNothing(host.ask(MiniGameServer.getGamePreview, { type, guid })),
  miniGameActionRequest: (selection) =>
    orNothing(
      selection === undefined
        ? host.ask(MiniGameServer.playRandomGame, { type, guid })
        : host.ask(MiniGameServer.playManualGame, { type, guid, selection }),
    ),
});
