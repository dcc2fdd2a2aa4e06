import { request, topic } from '../../../runtime/bus.ts';

export const Ranks = topic('GB.Rank', { showBenefits: request('ShowRankBenefits') });
