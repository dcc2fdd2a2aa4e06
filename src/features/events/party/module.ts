import { featureModule } from '../../../framework/feature.ts';

export const party = featureModule({ name: 'MwpModule', flags: ['vuzuRorOvaze'], restartable: true, load: () => import('./index.ts') });
