import { featureModule } from '../../../framework/feature.ts';

export const petBook = featureModule({ name: 'PetBook', flags: [], load: () => import('./index.ts') });
