import { featureModule } from '../../../framework/feature.ts';

export const dashesModule = featureModule({
  name: 'DashesFaceliftModule',
  flags: ['dashes'],
  restartable: true,
  load: () => import('./index.ts'),
});
