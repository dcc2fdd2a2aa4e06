import { featureModule } from '../../../framework/feature.ts';

export const featureLifecycle = featureModule({
  name: 'featureLifecycle',
  flags: ['featureLifecycle'],
  restartable: true,
  load: () => import('./index.ts'),
});
