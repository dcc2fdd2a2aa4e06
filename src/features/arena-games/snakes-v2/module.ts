import { featureModule } from '../../../framework/feature.ts';

export const snakesV2 = featureModule({ name: 'SnakesV2', flags: ['SnakesV2'], load: () => import('./index.ts') });
