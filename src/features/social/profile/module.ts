import { featureModule } from '../../../framework/feature.ts';

/** Without a flag: the pictures of others are asked for by features whose players may have no profile themselves. */
export const profileModule = featureModule({ name: 'Profile', flags: [], load: () => import('./index.ts') });
