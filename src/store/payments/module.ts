import { featureModule } from '../../framework/feature.ts';

/** The lobby doesn't wait for the recovery: a slow payment server must lock nobody out. */
export const payments = featureModule({ name: 'Payment Page 3.0 Infra', flags: [], load: () => import('./index.ts') });
