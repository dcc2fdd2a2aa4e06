import type { Host } from '../../runtime/host.ts';
import type { HeroGameInfo } from '../hero-games/api.ts';
import type { ElevatorGameInfo } from './model.ts';
import { ElevatorServer } from './server.ts';

type Hero = Pick<HeroGameInfo, 'heroId' | 'gameType' | 'playMode'>;

/** The hero's rides that are open. */
export async function loadExistingGames(host: Host, hero: Hero | undefined): Promise<ElevatorGameInfo[]> {
  if (!hero?.gameType) return [];
  const { heroId, gameType: type, playMode } = hero;
  const { games } = await host.ask(ElevatorServer.games, { type });
  return games.map((game) => ({ heroId, playMode, ...game }));
}
