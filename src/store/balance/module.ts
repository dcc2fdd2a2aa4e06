import { featureModule } from '../../framework/feature.ts';
import { wallet } from '../../runtime/wallet.ts';
import { unlockFeatures } from '../unlock/api.ts';
import { secondCurrencies } from './currencies.ts';

export const balances = featureModule({
  name: 'Balances',
  flags: [],
  early: true,
  steps: {
    userScore: { run: (session) => session.get(wallet).updateScores() },
    secondCurrencies: { critical: false, lobbyWaits: false, run: (session) => session.get(secondCurrencies).refreshBalance('SILENT') },
    unlockFeatures: { critical: false, run: (session) => session.get(unlockFeatures).initUnlockFeaturesData() },
  },
  load: () => import('./index.ts'),
});
