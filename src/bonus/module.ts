import { featureModule } from '../framework/feature.ts';

export const bonusGameModule = featureModule({ name: 'BonusGameModule', flags: [], load: () => import('./index.ts') });
