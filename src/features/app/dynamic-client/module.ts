import { featureModule } from '../../../framework/feature.ts';
import { DynamicClient } from './api.ts';

export const dynamicClient = featureModule({
  name: 'DynamicClient',
  flags: [],
  early: true,
  // By the time it is answered, a forced update has shut the way to the lobby.
  steps: { ForceUpdate: { needs: ['earlyModules'], critical: false, run: (session) => session.ask(DynamicClient.updateInfo) } },
  load: () => import('./index.ts'),
});
