import { featureModule } from '../../../framework/feature.ts';

export const levelRushRallyModule = featureModule({
  name: 'LevelRushRally',
  flags: ['level-rush-rally.level-rush-rally-client-feature'],
  answers: ['LEVEL_RUSH_RALLY_TOPIC'],
  restartable: true,
  load: () => import('./index.ts'),
});
