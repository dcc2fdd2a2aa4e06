import { featureModule } from '../../../framework/feature.ts';

export const matchingSystemModule = featureModule({
  name: 'MatchingSystem',
  flags: ['MatchingSystem'],
  restartable: true,
  load: () => import('./index.ts'),
});
