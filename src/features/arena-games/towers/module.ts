import { featureModule } from '../../../framework/feature.ts';

export const towersModule = featureModule({ name: 'TowersModule', flags: ['Towers'], restartable: true, load: () => import('./index.ts') });
