import { featureModule } from '../../framework/feature.ts';

export const tabsModule = featureModule({ name: 'tabs', flags: ['tabs'], load: () => import('./index.ts') });
