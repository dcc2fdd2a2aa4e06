import { featureModule } from '../../../framework/feature.ts';

export const missionsCenterModule = featureModule({
  name: 'MissionsCenterModule',
  flags: ['MissionsCenter'],
  restartable: true,
  load: () => import('./index.ts'),
});

/** Some games have no other door than their mission. */
export const missionsHallModule = featureModule({
  name: 'MissionsHall',
  flags: [],
  unless: ['MissionsCenter'],
  restartable: true,
  load: () => import('./hall.ts'),
});
