import { event, request, topic } from '../../runtime/bus.ts';

export interface ArtEngineIdentifier {
  /** "Machine" for the engine of the open machine, else the tag of a game's assets. */
  readonly resourceTag: string;
  /** The folder of its scenes. */
  readonly resourcePath: string;
}

export interface ArtEngineBonusRequest {
  readonly artEngineBonusDto: ArtEngineIdentifier & { readonly gameUid: string; readonly launchMode: string };
  readonly additionalInfo?: unknown;
}

export const ArtEngineBonus = topic('GB.ArtEngine', {
  /** Raises the trigger "Start" with the request's fields as variables. Answers when the game is over; false: it can't be played. */
  play: request<ArtEngineBonusRequest, boolean>('ArtEngineBonusRequest', false),
  /** A script sends it to end its game. */
  finished: event('BonusFinished'),
});
