import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const snakesAndLadders = featureModule({
  name: 'SnakesModule',
  flags: [segments.SNAKES_AND_LADDERS],
  load: () => import('./index.ts'),
});
