import { featureModule } from '../../../../framework/feature.ts';

export const regaliaModule = featureModule({ name: 'ProgressiveJackpotItems', flags: [], load: () => import('./index.ts') });
