import { featureModule } from '../../framework/feature.ts';

export const travelMapModule = featureModule({ name: 'MachineProgressMap', flags: [], load: () => import('./index.ts') });
