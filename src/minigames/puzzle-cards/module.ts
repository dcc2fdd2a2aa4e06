import { featureModule } from '../../framework/feature.ts';

export const puzzleCardGame = featureModule({ name: 'PuzzleCardGame', flags: [], load: () => import('./index.ts') });
