import { featureModule } from '../../../framework/feature.ts';

export const fastSpin = featureModule({ name: 'FastSpinModule', restartable: true, load: () => import('./index.ts') });
