import { featureModule } from '../../../framework/feature.ts';

export const lobbyFeaturePreview = featureModule({
  name: 'LobbyFeaturePreviewModule',
  flags: ['LobbyFeaturePreview'],
  load: () => import('./index.ts'),
});
