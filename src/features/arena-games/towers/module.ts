import { featureModule } from '../../../framework/feature.ts';

export const towersModule = featureModule({ name: 'TowersModule', flags: ['Towers'], load: () => import('./index.ts') });
