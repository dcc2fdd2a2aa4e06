import { featureModule } from '../../../framework/feature.ts';

export const rollerWins = featureModule({
  name: 'RollerWinsModule',
  flags: ['RollerWins'],
  restartable: true,
  load: () => import('./index.ts'),
});
