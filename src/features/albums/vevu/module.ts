import { featureModule } from '../../../framework/feature.ts';

export const vevu = featureModule({
  name: 'Vevu',
  flags: ['Vevu'],
  restartable: true,
  load: () => import('./index.ts'),
});
