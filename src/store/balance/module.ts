import { featureModule } from '../../framework/feature.ts';
import { wallet } from '../../runtime/wallet.ts';
import { unlockFeatures } from '../unlock/api.ts';

export const balances = featureModule({
  name: 'Balances',
  flags: [],
  early: true,
  steps: {
    userScore: { run: (session) => session.get(wallet).updateScores() },
    unlockFeatures: { critical: false, run: (session) => session.get(unlockFeatures).initUnlockFeaturesData() },
  },
  load: () => import('./index.ts'),
});
