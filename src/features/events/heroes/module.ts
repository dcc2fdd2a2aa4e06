import { featureModule } from '../../../framework/feature.ts';

export const glimHeroesModule = featureModule({
  name: 'GlimHeroesModule',
  flags: ['glimHeroes'],
  restartable: true,
  load: () => import('./index.ts'),
});
