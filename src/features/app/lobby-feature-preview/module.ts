import { featureModule } from '../../../framework/feature.ts';

export const lobbyFeaturePreview = featureModule({
  name: 'LobbyFeaturePreview',
  flags: ['LobbyFeaturePreview'],
  load: () => import('./index.ts'),
});
