import { recovery } from '../../features/shared/recovery/module.ts';
import { recoveryStandIn } from '../../features/shared/recovery/stand-in.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
// oxlint-disable-next-line import/no-unassigned-import -- the settings of the offers after the game
import '../../store/offer-box/stand-in.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { type MiniGame, coins } from '../../tests/mini-game.ts';
import pachinkoScenes from './game.scene.ts';
import { pachinko } from './module.ts';
import pachinkoPopups from './popups.scene.ts';
import { pachinkoOf, pachinkoStandIn } from './stand-in.ts';

const board = (boardId: number, isDeluxe = false): MiniGame => ({
  modules: [recovery, pachinko],
  standIns: [recoveryStandIn, userBonusStandIn, paymentPageStandIn, pachinkoStandIn],
  scenes: [...pachinkoScenes, ...pachinkoPopups],
  won: (player) => grant(player, [item(SkuId.PACHINKO, { boardId, isDeluxe })]),
  isOver: (player) => pachinkoOf(player).games.length === 0,
  prizes: (player) => pachinkoOf(player).games.map((game) => [...coins(game.coins), item(SkuId.GEMS, game.gems)]),
});

export default {
  pachinko: board(1),
  'hot pachinko': board(2),
  'deluxe pachinko': board(2, true),
} satisfies Record<string, MiniGame>;
