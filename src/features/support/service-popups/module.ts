import { featureModule } from '../../../framework/feature.ts';

export const servicePopups = featureModule({ name: 'ServicePopups', flags: [], load: () => import('./index.ts') });
