import { featureModule } from '../../../framework/feature.ts';

export const matchingSystemModule = featureModule({
  name: 'MatchingSystemModule',
  flags: ['MatchingSystem'],
  restartable: true,
  load: () => import('./index.ts'),
});
