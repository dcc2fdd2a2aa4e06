import { event, request, topic, whileAnswered } from '../../runtime/bus.ts';
import type { Flow, Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import type { HeroGameInfo } from './server.ts';

export type { HeroGameInfo } from './server.ts';
export type HeroGame = Pick<HeroGameInfo, 'activatable' | 'inCooldown' | 'activationTime'>;

/** A game of this client that belongs to a hero. */
export interface HeroGameConfig {
  readonly heroId: number;
  readonly gameType: string;
}

export const HeroGames = topic('GB.HeroGames', {
  /** Through `playsForHeroes`. Only heroes with a game are announced. */
  register: request<{ readonly heroGameConfigs: readonly HeroGameConfig[] }>('RegisterHeroGames'),
  /** Begins the hero's game on the server, which cools down afterwards. Nothing when it can't be played now. */
  activate: request<{ readonly heroId: number }, { readonly gameId: string } | undefined>('ActivateHeroGame'),
  getInfo: request<{ readonly heroId: number }, HeroGameInfo | undefined>('GetHeroGameInfo'),
  /** Nothing while they are not known yet. */
  getState: request<void, readonly HeroGame[] | undefined>('GetHeroGamesState'),
  stateUpdated: event<readonly HeroGame[]>('HeroGamesStateUpdated'),
});

/** Tells for which heroes a game is here, as soon as somebody listens: `always: [playsForHeroes([{ heroId: 7, gameType: 'Owls' }])]`. */
export const playsForHeroes =
  (heroGameConfigs: readonly HeroGameConfig[]): Flow =>
  (host) =>
    whileAnswered(host, HeroGames.register, (me) => me.ask(HeroGames.register, { heroGameConfigs }));

export const trackPuzzleMiniGameActivation = (host: Host, gameType: string, source: string): void =>
  logEvent(host, 'PUZZLE_MINI_GAME_ACTIVATION', { game_type: gameType, activation_source: source });
