import { featureModule } from '../../framework/feature.ts';

export const heroGames = featureModule({ name: 'HeroGameCore', flags: [], load: () => import('./index.ts') });
