import { featureModule } from '../../../framework/feature.ts';
import { DynamicClient } from './api.ts';
import { versions } from './server.ts';

export const dynamicClient = featureModule({
  name: 'DynamicClient',
  flags: [],
  early: true,
  steps: {
    /** Asked for at once, so that nobody waits for them later. */
    clientVersions: { critical: false, lobbyWaits: false, run: (session) => session.ask(versions) },
    // By the time it is answered, a forced update has shut the way to the lobby.
    ForceUpdate: { needs: ['earlyModules'], critical: false, run: (session) => session.ask(DynamicClient.updateInfo) },
  },
  load: () => import('./index.ts'),
});
