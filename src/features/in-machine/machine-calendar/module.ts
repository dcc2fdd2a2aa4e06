import { featureModule } from '../../../framework/feature.ts';

export const machineCalendar = featureModule({ name: 'Calendar', flags: [], load: () => import('./index.ts') });
