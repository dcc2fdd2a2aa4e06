import { featureModule } from '../../framework/feature.ts';

export const leftSideBarModule = featureModule({ name: 'gb.leftsidebar', flags: [], load: () => import('./index.ts') });
