import { featureModule } from '../../../framework/feature.ts';

export const missionsCenterModule = featureModule({
  name: 'MissionsCenterModule',
  flags: ['MissionsCenter'],
  restartable: true,
  load: () => import('./index.ts'),
});
