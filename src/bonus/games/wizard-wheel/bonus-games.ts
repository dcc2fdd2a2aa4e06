import { bonusGame, editions } from '../../api.ts';

/** Cards change a wheel before it turns. */
export default bonusGame({ types: editions('HomeworkWheel', '_mfe'), assets: 'BonusHomework', load: () => import('./game.ts') });
