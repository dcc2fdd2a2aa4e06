import { endsIn, flag, int, list, maybe, must, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { momentumStatuses } from './api.ts';

const Period = {
  /** The day of the streak, from 1. */
  index: must(int),
  /** One to three. */
  rewards: list(Sku),
  isClaimed: flag,
};
export type TreatPeriod = Readonly<Of<typeof Period>>;

const TreatState = {
  streak: int,
  currentPeriod: must({ index: or(int, 1), momentumStatus: oneOf(...momentumStatuses), endsAt: endsIn }),
  periods: list(Period),
};
export type TreatState = Readonly<Of<typeof TreatState>>;

const treat = { treatType: must(text) };
export const TreatServer = server('stage_data:x_treat_service_path', {
  state: get('treats/{treatType}', treat, { state: maybe(TreatState) }),
  // Both count once for a day, so a lost answer may be asked for again.
  claim: post('treats/{treatType}/claim', treat, { state: maybe(TreatState), rewards: list(Sku) }, { hasGuid: true }),
  reset: post('treats/{treatType}/reset', treat, { state: maybe(TreatState) }, { hasGuid: true }),
});
