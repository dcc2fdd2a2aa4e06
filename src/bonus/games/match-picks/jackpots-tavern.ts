import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusTavern', 16);
