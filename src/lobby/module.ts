import { featureModule } from '../framework/feature.ts';

export const lobbyModule = featureModule({ name: 'Lobby', flags: [], early: true, critical: true, load: () => import('./index.ts') });
