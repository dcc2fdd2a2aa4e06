import { featureModule } from '../../../framework/feature.ts';

export const ferrowynModule = featureModule({ name: 'FerrowynModule', flags: ['tapping-game.ferrowyn'], load: () => import('./index.ts') });
