import { featureModule } from '../../../framework/feature.ts';

export const spinnersLeague = featureModule({
  name: 'SpinnersLeagueModule',
  flags: ['spinnersLeague'],
  restartable: true,
  load: () => import('./index.ts'),
});
