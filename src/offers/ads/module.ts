import { featureModule } from '../../framework/feature.ts';

export const adsModule = featureModule({
  name: 'AdsMonetizationModule',
  flags: ['AdvertisementMonetization'],
  restartable: true,
  load: () => import('./index.ts'),
});
