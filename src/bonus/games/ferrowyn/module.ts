import { featureModule } from '../../../framework/feature.ts';

export const ferrowynModule = featureModule({ name: 'FerrowynModule', flags: ['ferrowynV2'], load: () => import('./index.ts') });
