import { int, lenient, list, maybe, num, or, text } from '../../../../runtime/record.ts';
import { get, message, server } from '../../../../runtime/server.ts';
import { JackpotInfo } from '../high-roller/api.ts';

const PrizePool = { jackpotIndex: int, amount: num, amountPerSecond: num, lastWinnerUserId: text, lastWinnerName: text, version: text };

export const CommunalJackpotServer = server('stage_data:communal_jackpot_server_path', {
  /** One that breaks a rule counts as none. */
  info: get('info', {}, lenient(JackpotInfo)),
  machines: get('machines', {}, list({ gameInfo: maybe({ assetId: int, machines: list(int) }) })),
  instance: get(
    'instance',
    {},
    { jackpotInstanceId: text, maxAvailableJackpotIndex: or(int, -1), activeMiniGames: maybe(list(text)), prizePools: list(PrizePool) },
  ),
});

/** A spin has brought a mini game: `result` names it, as a text of JSON. */
export const CommunalJackpotReward = message('communalJackpot.reward', { status: text, result: maybe(text) }, 'UNHEARD');
