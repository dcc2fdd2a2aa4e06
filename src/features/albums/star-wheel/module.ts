import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const craftingModule = featureModule({
  name: 'AlbumCrafting',
  flags: [segments.COLLECTIBLES],
  restartable: true,
  unless: [segments.COLLECTIBLES_HIDDEN_MODE],
  load: () => import('./crafting/index.ts'),
});

export const wheelOfStarsModule = featureModule({
  name: 'WheelOfStarsV2',
  flags: ['wheelOfStarsV2'],
  restartable: true,
  load: () => import('./wheels/index.ts'),
});
