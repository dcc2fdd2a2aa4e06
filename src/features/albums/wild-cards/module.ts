import { featureModule } from '../../../framework/feature.ts';

export const wildCardsModule = featureModule({
  name: 'WildCardsModule',
  flags: ['wildCards'],
  restartable: true,
  load: () => import('./index.ts'),
});
