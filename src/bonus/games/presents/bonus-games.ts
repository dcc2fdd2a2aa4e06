import { bonusGame } from '../../api.ts';
import { presentsType } from './types.ts';

/** What waits at the end of many ways on the maps of machines, and the same as a reward. */
export default bonusGame({
  types: [...Object.values(presentsType), `${presentsType.own}_mfe`],
  assets: 'BonusPresents',
  load: () => import('./game.ts'),
  popups: () => import('../../popups/usual.ts'),
});
