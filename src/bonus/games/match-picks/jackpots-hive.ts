import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusHive', 19);
