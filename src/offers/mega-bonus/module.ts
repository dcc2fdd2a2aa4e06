import { featureModule } from '../../framework/feature.ts';

export const megaBonusModule = featureModule({ name: 'gb.megabonus', flags: [], load: () => import('./index.ts') });
