import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  {
    types: editions('StageLightsQuiz', 'GlimQuest', '_mfe'),
    assets: 'QuizLadder',
    load: () => import('./game-0.ts'),
    popups: () => import('./popups-0.ts'),
  },
  {
    types: editions('FlickerQuiz', 'GlimQuest', '_mfe'),
    assets: 'QuizLadder_Flicker',
    load: () => import('./game-1.ts'),
    popups: () => import('./popups-1.ts'),
  },
] satisfies BonusGameEntry[];
