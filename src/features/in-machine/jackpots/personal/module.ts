import { featureModule } from '../../../../framework/feature.ts';

export const personalJackpotsModule = featureModule({ name: 'PersonalJackpots', flags: [], load: () => import('./index.ts') });
