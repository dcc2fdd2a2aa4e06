import { featureModule } from '../framework/feature.ts';

export const lobbyModule = featureModule({ name: 'Lobby', flags: [], early: true, load: () => import('./index.ts') });
