import type { Host } from '../../runtime/host.ts';
import { type HeroGameInfo, HeroGames } from '../hero-games/api.ts';
import type { ElevatorGameInfo } from './model.ts';
import { ElevatorServer } from './server.ts';
import { castleRide } from './settings.ts';

type Hero = Pick<HeroGameInfo, 'heroId' | 'gameType' | 'playMode'>;

/** The hero, as far as the server knows them. It may call their game by a name of its own. */
export async function heroOf(host: Host, { heroId, gameType } = castleRide): Promise<Hero & Partial<HeroGameInfo>> {
  const known = await host.ask(HeroGames.getInfo, { heroId });
  return { ...known, heroId, gameType: known?.gameType || gameType, playMode: known?.playMode ?? '' };
}

/** The hero's rides that are open. */
export async function loadExistingGames(host: Host, { heroId, gameType: type, playMode }: Hero): Promise<ElevatorGameInfo[]> {
  if (!type) return [];
  const { games } = await host.ask(ElevatorServer.games, { type });
  return games.map((game) => ({ heroId, playMode, ...game }));
}
