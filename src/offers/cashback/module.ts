import { featureModule } from '../../framework/feature.ts';

export const cashback = featureModule({
  name: 'gb.cashback',
  flags: [],
  anyOf: [429, 556, 826, 920], // one for each kind of cashback
  restartable: true,
  load: () => import('./index.ts'),
});
