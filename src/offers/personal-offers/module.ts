import { featureModule } from '../../framework/feature.ts';

export const personalOffersModule = featureModule({
  name: 'PersonalOffersModule',
  flags: [],
  early: true,
  load: () => import('./index.ts'),
});
export const defaultOfferPopup = featureModule({
  name: 'PoDefaultUiModule',
  flags: [],
  early: true,
  load: () => import('./default-ui.ts'),
});
