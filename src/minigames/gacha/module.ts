import { featureModule } from '../../framework/feature.ts';

export const gachaGameModule = featureModule({ name: 'GachaGame', flags: ['gachaMinigame'], load: () => import('./index.ts') });
