import { int, list, maybe, must, num, text } from '../../../../runtime/record.ts';
import { get, message, post, server } from '../../../../runtime/server.ts';
import { Sku } from '../../../../store/rewards/api.ts';
import { MaybeGame } from './game.ts';

export const JackpotAndWheelServer = server('stage_data:jackpot_and_wheel_server_path', {
  /** The game with this id, or without one the first that waits for the player. */
  game: get('game', { gameGuid: text }, MaybeGame),
  preview: get('game/preview', { featureName: text, gameConfigId: must(text) }, maybe({ maxCoinsWinAmount: num })),
  /** Pays. The same attempt, by its `guid`, has the same answer and pays nothing again. */
  play: post(
    'game/play',
    { gameGuid: must(text), guid: must(text) },
    { wedgeIndex: int, coins: num, rewards: list(Sku) },
    { isRepeatable: true },
  ),
});

export const WheelGameReceived = message('jackpotAndWheel.game', { gameGuid: text }, 'UNHEARD');
