import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const glimCardsModule = featureModule({
  name: 'GlimCards',
  flags: [segments.COLLECTIBLES],
  restartable: true,
  unless: [segments.COLLECTIBLES_HIDDEN_MODE],
  load: () => import('./index.ts'),
});

export const glimCardsV2Module = featureModule({
  name: 'GlimCardsV2',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});

export const shinySetsModule = featureModule({
  name: 'GlimCardsV2.UnlockShinySets',
  flags: ['glimCardsV2', 'unlockShinySets'],
  restartable: true,
  load: () => import('./shiny-sets.ts'),
});
