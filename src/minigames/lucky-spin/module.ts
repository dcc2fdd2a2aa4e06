import { featureModule } from '../../framework/feature.ts';

export const luckySpinModule = featureModule({ name: 'DoubleMgap', flags: [], load: () => import('./index.ts') });
