import { featureModule } from '../../../framework/feature.ts';

export const mfeSlot = featureModule({ name: 'MfeSlot', flags: [], load: () => import('./index.ts') });
