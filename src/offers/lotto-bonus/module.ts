import { featureModule } from '../../framework/feature.ts';

export const lottoBonusModule = featureModule({
  name: 'LottoBonus',
  flags: ['lottoBonusFacelift'],
  load: () => import('./index.ts'),
});
