import { clock } from '../../../runtime/clock.ts';
import { type Field, int, list, num, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const Discount = { Discount: num, StartLocalTimestamp: num, EndLocalTimestamp: num };
export type Discount = Of<typeof Discount>;
const readDiscounts = list(Discount);
/** Between its entries the server may leave gaps. */
const discounts: Field<Discount[]> = (raw, at) => readDiscounts(Array.isArray(raw) ? raw.filter((entry) => entry !== null) : raw, at);

export const FeatureChoiceState = {
  /** Of the spins that have brought the clovers: bought free spins are played at it. */
  averageBet: num,
  /** The mascot chooses only for those who have more clovers. */
  choosePopupCoinsThreshold: num,
  newModes: list(int),
  discounts,
};
export type FeatureChoiceState = Of<typeof FeatureChoiceState>;

export const FeatureChoiceServer = server('stage_data:feature_choice_service_path', {
  state: get('{machine}/state', { machine: int }, FeatureChoiceState),
});

/** What an option of the payment page sells. */
export const SoldSeries = { mode: int, multiplier: num, freeSpins: int, multiplierOption: text };

/** Discounts begin and end by the player's own clock on the wall: milliseconds since 1970, as if that were UTC. */
export const localTime = (now = clock.now()): number => now - new Date(now).getTimezoneOffset() * 60_000;
