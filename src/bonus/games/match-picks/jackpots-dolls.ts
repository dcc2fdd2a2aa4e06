import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusDolls', 16);
