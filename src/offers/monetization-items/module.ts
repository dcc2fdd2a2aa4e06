import { featureModule } from '../../framework/feature.ts';

export const monetizationItems = featureModule({ name: 'Monetization Items', flags: [], load: () => import('./index.ts') });
