import { int, lenient, must, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { ArenaInfo, Match, MatchRewards, MiniGameInfo, MiniGamePlay, WidgetInfo } from './model.ts';

const matchId = must(text);
export const PlayTogetherServer = server('stage_data:play_together_service_path', {
  getWidgetInfo: get('play-together/widget', {}, WidgetInfo),
  getArenaInfo: get('play-together/arena', {}, ArenaInfo),
  getMiniGameInfo: get('play-together/mini-game', { matchId }, MiniGameInfo),
  getMiniGamePlay: post('play-together/mini-game/play', { matchId, betMultiplier: int }, MiniGamePlay),
  /** Pays them, too; whoever asks again is told the same and gets nothing more. */
  getMatchRewards: post('play-together/match/rewards', { matchId }, MatchRewards, { hasGuid: true }),
});

/** A friend has rolled; without a match something else has changed. */
export const ArenaInfoUpdated = message('play-together.arena-info-updated', { match: lenient(Match) });
/** Spins have brought a token. */
export const TokensEarned = message('play-together.tokens-earned', { amount: int });
