import { featureModule } from '../../../framework/feature.ts';

export const exploratoryBot = featureModule({ name: 'ExploratoryBot', flags: ['ExploratoryBot'], load: () => import('./index.ts') });
