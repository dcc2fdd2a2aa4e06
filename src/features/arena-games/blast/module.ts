import { featureModule } from '../../../framework/feature.ts';

export const blast = featureModule({
  name: 'BlastModule',
  flags: ['BlastSeasonal'],
  restartable: true,
  load: () => import('./index.ts'),
});
