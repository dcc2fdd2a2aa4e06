import { featureModule } from '../../framework/feature.ts';

export const lottoBonusModule = featureModule({
  name: 'LottoBonus',
  flags: ['lottoBonusFacelift'],
  answers: ['GB.LottoBonus'],
  load: () => import('./index.ts'),
});
