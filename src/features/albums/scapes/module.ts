import { featureModule } from '../../../framework/feature.ts';

export const scapes = featureModule({
  name: 'Scapes',
  flags: ['scapes'],
  restartable: true,
  load: () => import('./index.ts'),
});
