import { featureModule } from '../../../framework/feature.ts';
import { initializeStampCards } from './start.ts';

export const stampCards = featureModule({
  name: 'StampCards',
  flags: [],
  steps: {
    InitializeStampCardsExtender: { needs: ['GetGameFeaturesExtender'], critical: false, lobbyWaits: false, run: initializeStampCards },
  },
  load: () => import('./index.ts'),
});
