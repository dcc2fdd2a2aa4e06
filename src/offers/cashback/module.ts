import { featureModule } from '../../framework/feature.ts';

export const cashback = featureModule({
  name: 'gb.cashback',
  flags: [429, 556, 826, 920],
  restartable: true,
  load: () => import('./index.ts'),
});
