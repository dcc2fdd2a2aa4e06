import { featureModule } from '../../framework/feature.ts';

export const chipsModule = featureModule({ name: 'Chips', flags: [], load: () => import('./index.ts') });
