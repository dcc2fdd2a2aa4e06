/*
 * Declares the treats under their flag and imports their code on demand.
 */
import { featureModule } from '../../../framework/feature.ts';

export const xTreat = featureModule({ name: 'XTreat', flags: ['xTreat'], restartable: true, load: () => import('./index.ts') });
