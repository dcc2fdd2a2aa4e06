import { featureModule } from '../../framework/feature.ts';

export const glimStore = featureModule({ name: 'GlimStore', flags: [], load: () => import('./index.ts') });
