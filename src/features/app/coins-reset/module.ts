import { featureModule } from '../../../framework/feature.ts';
import { CoinsReset } from './api.ts';

export const coinsReset = featureModule({
  name: 'CoinsReset',
  flags: ['coinsV2Migration'],
  early: true,
  steps: {
    LoadCoinsV2MigrationInfoExtender: {
      critical: false,
      needs: ['earlyModules'],
      run: (session) => session.ask(CoinsReset.loadMigrationInfo),
    },
  },
  load: () => import('./index.ts'),
});
