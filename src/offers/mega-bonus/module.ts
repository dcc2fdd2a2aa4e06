import { featureModule } from '../../framework/feature.ts';

export const megaBonusModule = featureModule({ name: 'MegaBonus', flags: [], load: () => import('./index.ts') });
