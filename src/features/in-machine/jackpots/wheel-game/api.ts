import { request, topic } from '../../../../runtime/bus.ts';
import type { Sku } from '../../../../store/rewards/api.ts';

export interface JackpotAndWheelResult {
  readonly coins: number;
  readonly rewards: readonly Sku[];
}
export const JackpotAndWheel = topic('GB.JackpotAndWheel', {
  /** Plays a game that the player holds, to its end. Nothing when there is none such any more. */
  run: request<{ gameGuid: string; source: string }, JackpotAndWheelResult | undefined>('RunJackpotAndWheelGame'),
});
