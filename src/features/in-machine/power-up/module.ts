import { featureModule } from '../../../framework/feature.ts';

export const powerUpModule = featureModule({ name: 'PowerUp', flags: [], load: () => import('./index.ts') });
