import { featureModule } from '../../../framework/feature.ts';

export const megaWin = featureModule({ name: 'MegaWinModule', flags: [], load: () => import('./index.ts') });
