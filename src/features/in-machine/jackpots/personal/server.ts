import { int, list, must, num, oneOf, text } from '../../../../runtime/record.ts';
import { get, message, server } from '../../../../runtime/server.ts';

const Jackpots = list({ id: must(oneOf('MINI', 'MAJOR', 'GRAND')), multiplier: num, prizePool: num });

export const PersonalJackpotServer = server('stage_data:personal_jackpots_server_path', {
  /** Those of the player in this machine; none where it has no vault. */
  jackpots: get('personal/{machineId}', { machineId: int }, { jackpots: Jackpots }),
});

export const MultipliersChanged = message('personalJackpots.multipliers', { group: text, jackpots: Jackpots }, 'UNHEARD');

const Win = { machineId: int, id: text, bonusId: text, rewards: list({ type: text, value: text }) };
export const PersonalJackpotWon = message('personalJackpots.won', Win, 'UNHEARD');
