import type { Host } from '../../runtime/host.ts';
import type { Player } from '../../stand-in/player.ts';
import type { BonusLaunchMode } from '../api.ts';
import { BonusGames } from '../api.ts';
import { holdBonusGame } from '../games.stand-in.ts';

/** For stories: the player holds a game, new or as it stands, and plays it. */
export const playsHeld = (type: string, game?: object, launchMode: BonusLaunchMode = 'SLOT_BONUS') => ({
  given: (player: Player): void => void holdBonusGame(player, { type, bet: 5000, ...(game && { game: structuredClone(game) }) }),
  opens: (host: Host): void => host.publish(BonusGames.start, { type, guid: '', skinId: 0, launchMode }),
  mustBePlayed: true,
});
