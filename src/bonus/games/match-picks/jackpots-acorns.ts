import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusAcorns', 16);
