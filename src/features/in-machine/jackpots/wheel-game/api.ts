import { request, topic } from '../../../../runtime/bus.ts';
import type { Sku } from '../../../../store/rewards/api.ts';

export interface JackpotAndWheelResult {
  readonly coins: number;
  readonly rewards: readonly Sku[];
}
export interface WheelPreview {
  /** The most coins that a wheel can bring. */
  readonly maxCoinsWinAmount: number;
}
export const JackpotAndWheel = topic('GB.JackpotAndWheel', {
  /** What a wheel holds that the player has yet to win, in the feature that promises it. */
  preview: request<{ featureName: string; gameConfigId: string }, WheelPreview | undefined>('GetJackpotAndWheelPreview', undefined),
  /** Plays a game that the player holds, to its end. Nothing when there is none such any more. */
  run: request<{ gameGuid: string; source: string }, JackpotAndWheelResult | undefined>('RunJackpotAndWheelGame'),
});
