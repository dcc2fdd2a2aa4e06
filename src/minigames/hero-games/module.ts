import { featureModule } from '../../framework/feature.ts';

export const heroGames = featureModule({ name: 'HeroGameCore', flags: [], answers: ['GB.HeroGames'], load: () => import('./index.ts') });
