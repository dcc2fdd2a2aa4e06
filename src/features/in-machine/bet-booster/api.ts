import { request, topic } from '../../../runtime/bus.ts';

export const BetBooster = topic('GB.BetBooster', { openOffer: request('OpenBetBoosterOffer') });
