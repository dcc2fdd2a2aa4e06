import { featureModule } from '../../../framework/feature.ts';

export const missionsMonetizationModule = featureModule({
  name: 'MissionsMonetizationModule',
  flags: ['MissionsMonetization'],
  restartable: true,
  load: () => import('./index.ts'),
});
