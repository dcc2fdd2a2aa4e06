import { featureModule } from '../../../framework/feature.ts';

export const glimCity = featureModule({ name: 'GlimCityModule', flags: ['GlimCity'], load: () => import('./index.ts') });
