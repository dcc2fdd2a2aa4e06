import { featureModule } from '../../../framework/feature.ts';

export const watermarksBarModule = featureModule({
  name: 'WatermarksBarModule',
  flags: ['WatermarksBar'],
  restartable: true,
  load: () => import('./index.ts'),
});
