import { WatermarkConfiguration } from '../../../machine/icon-watermarks/api.ts';
import { anything, flag, int, lenient, list, maybe, must, num, type Of, record, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

export const SkuCrazeConfiguration = {
  AssetsId: text,
  /** Between these bets it plays along; 0 is no limit. */
  LowBet: num,
  HighBet: num,
  /** Marked symbols bear one all over, rather than only where the server says. */
  Stacked: flag,
  /** How many of a symbol bear the mark while they run past, from 0 to 1. */
  FakeReelsProbabilities: list({ IconId: must(int), Probability: num }),
};
export type SkuCrazeConfiguration = Of<typeof SkuCrazeConfiguration>;

/** What one spin has brought. */
export const SkuCrazeSpinData = { WithReward: flag, Guid: must(text), ClientGuid: must(text), Positions: must(anything) };
export type SkuCrazeSpinData = Of<typeof SkuCrazeSpinData>;

export const SkuCrazeServer = server('stage_data:sku_craze_service_path', {
  configuration: get(
    'machines/{machineId}/configuration',
    { machineId: must(int) },
    {
      configuration: maybe(record(SkuCrazeConfiguration)),
      watermarks: list(WatermarkConfiguration),
      probabilityProgress: maybe(num),
    },
  ),
});
export const SkuCrazeSpin = message(
  'sku-craze-spin',
  { gameId: int, spin: lenient(SkuCrazeSpinData), rewards: list(Sku), probabilityProgress: maybe(num) },
  'UNHEARD',
);
