import { bonusGame, editions } from '../../api.ts';

/** The milestones of machines 454 and 483, and the same as a reward. */
export default bonusGame({
  types: [...editions('OstrevanMilestone', '_mfe', 'GlimQuest'), 'HalvorineMaas'],
  assets: 'BonusPresents',
  load: () => import('./game.ts'),
  popups: () => import('../../popups/usual.ts'),
});
