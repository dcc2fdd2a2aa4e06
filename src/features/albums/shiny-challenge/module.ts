import { featureModule } from '../../../framework/feature.ts';

export const shinyChallenge = featureModule({
  name: 'ShinyChallenge',
  flags: ['shinyChallenge'],
  restartable: true,
  load: () => import('./index.ts'),
});
