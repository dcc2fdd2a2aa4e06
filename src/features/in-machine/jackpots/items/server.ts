import { int, list, text } from '../../../../runtime/record.ts';
import { get, message, server } from '../../../../runtime/server.ts';
import { ProgressRecord } from './progress.ts';

export const RegaliaServer = server('stage_data:progressive_jackpot_server_path', {
  progress: get('progressive/{machineId}', { machineId: int }, ProgressRecord),
});

/** Reels have brought regalia; what is full with them lies ready as bonuses. */
export const RegaliaFound = message(
  'progressiveJackpot.items',
  { machineId: int, jackpotType: int, itemsAmount: int, bonusIds: list(text) },
  'UNHEARD',
);
