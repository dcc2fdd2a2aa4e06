import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusCandles', 19);
