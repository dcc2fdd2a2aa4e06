import { int, list, maybe, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

export const PowerUpServer = server('stage_data:power_up_service_path', {
  state: get('power-up/state', {}, { progress: maybe({ spinsLeft: int, spins: int }), bonusId: text }, { timeoutMs: 10_000 }),
});

/** The player holds more power-ups or fewer. */
export const AmountChanged = message('chips.collecting.update.amount', {}, 'UNHEARD');
/** A spin has been played with one. */
export const ProgressChanged = message(
  'chips.collecting.update.Bexwold',
  { bexwoldMissionProgress: list({ id: text, amount: int }) },
  'UNHEARD',
);
/** What the amounts in it count. */
export const progressIds = { spinsLeft: 'bexwoldPowerUpRemainingSpins', spins: 'bexwoldPowerUpSpinsCount' } as const;
