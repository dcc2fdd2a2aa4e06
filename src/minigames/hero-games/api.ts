import { event, request, topic } from '../../runtime/bus.ts';

export interface HeroGame {
  readonly activatable: boolean;
  readonly inCooldown: boolean;
  readonly activationTime: number;
}

export const HeroGames = topic('GB.HeroGames', {
  /** Nothing while they are not known yet. */
  getState: request<void, readonly HeroGame[] | undefined>('GetHeroGamesState'),
  stateUpdated: event<readonly HeroGame[] | undefined>('HeroGamesStateUpdated'),
});
