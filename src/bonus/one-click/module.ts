import { featureModule } from '../../framework/feature.ts';

export const oneClickMiniGameModule = featureModule({ name: 'OneClickMiniGameModule', flags: [], load: () => import('./index.ts') });
