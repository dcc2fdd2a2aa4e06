import { featureModule } from '../../../framework/feature.ts';

export const ranksModule = featureModule({ name: 'Rank', flags: ['Rank'], load: () => import('./index.ts') });
