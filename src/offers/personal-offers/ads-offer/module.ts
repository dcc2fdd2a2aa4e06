import { featureModule } from '../../../framework/feature.ts';

export const adsOffer = featureModule({
  name: 'AdsOffer',
  flags: ['AdvertisementOffer'],
  restartable: true,
  load: () => import('./index.ts'),
});
