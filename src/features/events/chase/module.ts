import { featureModule } from '../../../framework/feature.ts';

export const xHunt = featureModule({ name: 'XHunt', flags: ['xHunt'], restartable: true, load: () => import('./index.ts') });
