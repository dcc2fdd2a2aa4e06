import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusMasks', 16);
