import { bonusGame } from '../../api.ts';

/** A wheel of fruit leads through an orchard, and what is found there makes the machine's free spins. */
export default bonusGame({ types: ['OrchardRun'], assets: 'BonusOrchard', load: () => import('./game.ts') });
