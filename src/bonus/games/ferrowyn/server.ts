import { flag, int, must, oneOf, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { TapsGameFinishModel, TapsGamePlayModel, TapsGameStartFlowData } from './model.ts';

const round = { guid: must(text), round: oneOf('FREEMIUM', 'PREMIUM') };

export const TapsGameServer = server('stage_data:taps_game_service_path', {
  /** The game that waits for the player, as they have left it. */
  current: get('taps', {}, TapsGameStartFlowData),
  /** Deals a round once; asked again, it tells the same. */
  start: post('taps/{guid}/start', round, TapsGamePlayModel, { isRepeatable: true }),
  /** Pays a round once, whatever comes after. */
  finish: post('taps/{guid}/finish', { ...round, taps: int }, TapsGameFinishModel, { isRepeatable: true }),
  isPurchased: get('taps/{guid}/purchase', { guid: must(text) }, { isPurchased: flag }),
  /** The player wants no second round. */
  reject: post('taps/{guid}/reject', { guid: must(text) }, {}, { isRepeatable: true }),
});
