import { featureModule } from '../../../framework/feature.ts';

export const pipvaultBonus = featureModule({ name: 'PipvaultBonus', flags: [], load: () => import('./index.ts') });
