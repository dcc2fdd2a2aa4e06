import { featureModule } from '../../framework/feature.ts';

export const puzzleCardGame = featureModule({ name: 'PuzzleCardGame', flags: [], load: () => import('./index.ts') });

/** The way in, beside the reels. */
export const puzzleCardGameAlt = featureModule({ name: 'PuzzleCardGame', flags: [], load: () => import('./widget.ts') });
