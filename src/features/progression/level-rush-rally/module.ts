import { featureModule } from '../../../framework/feature.ts';

export const levelRushRallyModule = featureModule({
  name: 'LevelRushRally',
  flags: ['levelRushRally'],
  restartable: true,
  load: () => import('./index.ts'),
});
