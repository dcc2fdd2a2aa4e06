import { featureModule } from '../../../framework/feature.ts';

export const maxBetHint = featureModule({
  name: 'MaxBetLevelUpHintModule',
  flags: ['ftueUxImprovements'],
  load: () => import('./index.ts'),
});
