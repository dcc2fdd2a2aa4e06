import { featureModule } from '../../framework/feature.ts';

export const socialBonusModule = featureModule({ name: 'SocialBonusGameModuleStarter', flags: [], load: () => import('./index.ts') });
