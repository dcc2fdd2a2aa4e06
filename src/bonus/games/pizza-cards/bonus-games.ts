import { bonusGame } from '../../api.ts';
import { DELUXE_TYPE, ticketTypes, WITH_INFO_DELUXE_TYPE } from './types.ts';

/** Recipes change a pizza, which is then a wheel of multipliers. */
export default bonusGame({
  types: ['PizzaCards', 'PizzaCards_mfe', ...ticketTypes, WITH_INFO_DELUXE_TYPE, DELUXE_TYPE],
  assets: 'BonusPizza',
  load: () => import('./game.ts'),
  popups: () => import('./popups.ts'),
});
