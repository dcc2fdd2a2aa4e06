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
      async run(session) {
        const isLoaded = await session.ask(CoinsReset.loadMigrationInfo);
        if (isLoaded === undefined) throw new Error('Coins Reset module not started!');
        if (!isLoaded) throw new Error('Load Coins V2 Migration info failed!');
      },
    },
  },
  load: () => import('./index.ts'),
});
