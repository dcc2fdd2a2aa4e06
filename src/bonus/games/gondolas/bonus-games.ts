import { bonusGame, editions } from '../../api.ts';

/** Up to ten wheels, one after the other: the player chooses how many, and how often they count. */
export default bonusGame({ types: editions('GondolaWheels', '_mfe'), assets: 'canal_carnival_bonus', load: () => import('./game.ts') });
