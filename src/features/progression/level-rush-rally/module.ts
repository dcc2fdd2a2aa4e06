import { featureModule } from '../../../framework/feature.ts';

export const levelRushRallyModule = featureModule({
  name: 'LevelRushRally',
  flags: ['level-rush-rally.level-rush-rally-client-feature'],
  restartable: true,
  load: () => import('./index.ts'),
});
