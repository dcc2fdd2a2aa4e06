import { featureModule } from '../../../framework/feature.ts';

/**
 * Without a flag: the pictures of others are asked for by features whose players may have no profile themselves.
 * Early, since phones tell their push service who plays as soon as the lobby opens.
 */
export const profileModule = featureModule({ name: 'Profile', flags: [], early: true, load: () => import('./index.ts') });
