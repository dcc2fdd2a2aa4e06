import { featureModule } from '../../framework/feature.ts';

export const go4It = featureModule({ name: 'Go4It', flags: ['go4It'], load: () => import('./index.ts') });
