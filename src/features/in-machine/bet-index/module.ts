import { featureModule } from '../../../framework/feature.ts';

export const betIndex = featureModule({ name: 'BetIndexModule', flags: ['BetIndex'], restartable: true, load: () => import('./index.ts') });
