import { featureModule } from '../../../framework/feature.ts';

export const aceChallengeModule = featureModule({
  name: 'GlimCardsV2.AceChallenge',
  flags: ['glimCardsV2'],
  restartable: true,
  load: () => import('./index.ts'),
});
