import { featureModule } from '../../../framework/feature.ts';

export const smashAhead = featureModule({
  name: 'SmashAheadModule',
  flags: ['SmashAhead'],
  restartable: true,
  load: () => import('./index.ts'),
});
