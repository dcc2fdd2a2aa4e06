import { featureModule } from '../../../framework/feature.ts';

export const mapBoard = featureModule({
  name: 'MapCrazeModule',
  flags: ['MapCraze'],
  restartable: true,
  load: () => import('./index.ts'),
});
