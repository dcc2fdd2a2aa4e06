import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { QuestGacha } from './api.ts';
import { newMiniGame } from './stand-in.ts';

const items = [{ uid: 'a', rewarded: false, amount: 1000, skuId: undefined, skuData: undefined, type: 'COINS' as const }];
const game = { gameId: 'shells-1', assetId: 'quest_gacha', items, picksAmount: 5, jackpots: [] };

export default stories(
  { given: (player: Player) => newMiniGame(player, 3), opens: (host) => host.ask(QuestGacha.play, game), sees: 'hintTxt' },
  {
    preview: { sees: 'confirmBtn' },
    picked: { taps: ['confirmBtn', 'shellBtn'], sees: 'prizeTxt' },
  },
);
