import { featureModule } from '../../../framework/feature.ts';

export const glimCity = featureModule({ name: 'GlimCityModule', flags: ['GlimCity'], restartable: true, load: () => import('./index.ts') });
