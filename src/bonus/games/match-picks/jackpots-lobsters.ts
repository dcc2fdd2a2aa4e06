import { jackpotMatchPick } from './jackpots.ts';

export default jackpotMatchPick('BonusLobsters', 16);
