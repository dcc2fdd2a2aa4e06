import { featureModule } from '../../../framework/feature.ts';

export const coinJar = featureModule({ name: 'CoinJar', flags: ['CoinJar'], restartable: true, load: () => import('./index.ts') });
