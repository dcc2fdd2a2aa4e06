import { featureModule } from '../../framework/feature.ts';

export const piggyBankModule = featureModule({
  name: 'PiggyBankV2Module',
  flags: ['piggyBankV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
