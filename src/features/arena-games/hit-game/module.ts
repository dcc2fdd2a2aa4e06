import { featureModule } from '../../../framework/feature.ts';

export const hitGame = featureModule({
  name: 'HitGame',
  flags: ['HitGame'],
  load: () => import('./index.ts'),
});
