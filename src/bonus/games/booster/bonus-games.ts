import { bonusGame, editions } from '../../api.ts';

/** Hands the player spins with extra wilds. */
export default bonusGame({
  types: editions('HarbourBoosterEpisodes2', '_mfe'),
  assets: 'BoosterBonusEpisodes2',
  load: () => import('./game.ts'),
});
