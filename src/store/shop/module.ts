import { featureModule } from '../../framework/feature.ts';

export const glimStore = featureModule({ name: 'GlimStore', flags: [], answers: ['GLIM_STORE'], load: () => import('./index.ts') });
