import { bonusGame, editions } from '../../bonus/api.ts';

/** The player sends out one of three boats, each for another kind of free spins. */
export default bonusGame({ types: editions('LobsterJetty', 'GlimQuest'), assets: 'BonusBoats', load: () => import('./boats.ts') });
