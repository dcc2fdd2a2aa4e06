import { featureModule } from '../../framework/feature.ts';

export const mysteryGiftModule = featureModule({ name: 'MysteryGift', flags: [], load: () => import('./index.ts') });
