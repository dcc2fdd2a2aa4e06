import { featureModule } from '../../../framework/feature.ts';

export const albumFactoryModule = featureModule({
  name: 'AlbumFactory',
  flags: ['Enhancer'],
  restartable: true,
  load: () => import('./index.ts'),
});
