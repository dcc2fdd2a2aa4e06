import { featureModule } from '../../../framework/feature.ts';

export const questModule = featureModule({ name: 'QuestModule', flags: ['Quest'], restartable: true, load: () => import('./index.ts') });
