import { endsIn, flag, int, list, maybe, must, type Of, text } from '../../../../runtime/record.ts';
import { get, post, server } from '../../../../runtime/server.ts';
import { Sku } from '../../../../store/rewards/api.ts';

const Period = {
  /** The day of the streak, from 1. */
  index: must(int),
  prize: { bundle: text },
};
const Momentum = {
  /** Days in a row, today with them once its treat is collected. */
  streak: int,
  canCollect: flag,
  /** The next day begins. */
  expiration: endsIn,
  treatPeriods: list(Period),
  /** The streak is lost. These are the days after it begins anew. */
  resetProgressionState: maybe({ postResetPeriods: list(Period) }),
};
export type Momentum = Of<typeof Momentum>;
export type TreatPeriod = Momentum['treatPeriods'][number];

export const MomentumServer = server('stage_data:dashes_momentum_service_path', {
  state: get('momentum', {}, maybe(Momentum)),
  // A treat is paid once a day, so a lost answer may be asked for again.
  collect: post('momentum/collect', {}, { state: maybe(Momentum), rewards: list(Sku) }, { hasGuid: true }),
});
