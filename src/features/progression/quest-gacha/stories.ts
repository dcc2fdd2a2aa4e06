/*
 * Shows the game in chosen states for a player who holds a new one with three picks. given makes
 * that game, and opens then finds it on the server and plays it.
 */
import { BonusGameServer } from '../../../bonus/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { QuestGacha } from './api.ts';
import { gameType, newMiniGame } from './stand-in.ts';

async function opens(host: Host): Promise<void> {
  const [held] = (await host.ask(BonusGameServer.infos, { type: gameType })).games;
  // These picks are written by hand and must match the 3 of the given game.
  await host.ask(QuestGacha.play, { gameId: held!.gameId, assetId: 'quest_gacha', items: [], picksAmount: 3, jackpots: [] });
}

export default stories(
  { given: (player: Player) => newMiniGame(player, 3), opens, sees: 'hintTxt' },
  {
    preview: { sees: 'confirmBtn' },
    picked: { taps: ['confirmBtn', 'shellBtn'], sees: 'prizeTxt' },
  },
);
