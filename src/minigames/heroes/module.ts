import { featureModule } from '../../framework/feature.ts';

export const heroesMiniGamesModule = featureModule({
  name: 'heroesMiniGamesFeatureAvailable',
  flags: ['heroesMiniGamesFeatureAvailable'],
  load: () => import('./index.ts'),
});
