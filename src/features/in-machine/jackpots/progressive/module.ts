import { featureModule } from '../../../../framework/feature.ts';
import { jackpotFlags } from '../../../../machine/progressive-jackpot/api.ts';

export const progressiveJackpots = featureModule({
  name: 'ProgressiveJackpots',
  flags: [],
  anyOf: jackpotFlags,
  restartable: true,
  load: () => import('./index.ts'),
});
