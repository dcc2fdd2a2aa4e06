import type { Player } from '../../stand-in/player.ts';
import { heldBonuses, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import type { MiniGame } from '../../tests/mini-game.ts';
import drinksScenes from './drinks.scene.ts';
import { drinksOnUsModule } from './module.ts';
import { holdDrinks } from './stand-in.ts';

const heldDrinks = (player: Player) => [...heldBonuses(player, 'DRINKS_ON_US'), ...heldBonuses(player, 'DRINKS_ON_US_WIN_ALL')];

const drinks = (isWinAll: boolean): MiniGame => ({
  modules: [drinksOnUsModule],
  standIns: [userBonusStandIn],
  scenes: drinksScenes,
  won: (player) => holdDrinks(player, { isWinAll }),
  isOver: (player) => heldDrinks(player).length === 0,
  prizes: (player) => heldDrinks(player).map(({ items }) => items),
});

export default {
  drinks: drinks(false),
  'drinks that all win': drinks(true),
} satisfies Record<string, MiniGame>;
