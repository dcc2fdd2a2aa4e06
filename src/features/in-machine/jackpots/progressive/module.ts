import { featureModule } from '../../../../framework/feature.ts';
import { jackpotRepository } from '../../../../machine/progressive-jackpot/api.ts';

export const progressiveJackpots = featureModule({
  name: 'ProgressiveJackpots',
  flags: [],
  steps: {
    JackpotsAvailability: {
      needs: ['GetGameFeaturesExtender'],
      critical: false,
      run(session) {
        const { feature } = session.get(jackpotRepository);
        if (!feature.isAnyJackpotEnabled(session)) feature.disable();
      },
    },
  },
  when: (session) => session.get(jackpotRepository).feature.isAnyJackpotEnabled(session),
  load: () => import('./index.ts'),
});
