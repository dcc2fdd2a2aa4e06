import { PickGameServer } from '../../../minigames/pick-games/server.ts';
import { pickGamesStandIn } from '../../../minigames/pick-games/stand-in.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { type ArenaGame, explained } from '../../../tests/arena-game.ts';
import { asks } from '../../../tests/random-play.ts';
import { jackpotAndWheelModule } from '../../in-machine/jackpots/wheel-game/module.ts';
import { jackpotAndWheelStandIn } from '../../in-machine/jackpots/wheel-game/stand-in.ts';
import { DoorsGame } from './api.ts';
import trainScenes from './doors.scene.ts';
import { doorsGame } from './module.ts';
import { doorsRules } from './stand-in.ts';

export default {
  doors: {
    modules: [doorsGame, jackpotAndWheelModule],
    standIns: [pickGamesStandIn, jackpotAndWheelStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: trainScenes,
    won(player) {
      switchFor(player, { [segments.DOORS_GAME]: true });
      grant(player, [item(SkuId.DOORS_EXTRA_TICKETS, 60)]);
    },
    opens: explained('doors-game', asks(DoorsGame.openArena, { activationSource: 'TEST' })),
    moves: /#window$/,
    stays: /GameBoardVer2/,
    plays: PickGameServer.pick.path,
    // Boards count from 0, so this turns true as soon as the first cabin is behind the player.
    isOver: (player) => doorsRules.stateOf(player).board > 0,
    almostWon: {
      // Board 14 is the last of the fifteen cabins and has 8 doors. Entries 1 to 7 are taken,
      // which leaves entry 0, the main prize.
      given: (player) =>
        void Object.assign(doorsRules.stateOf(player), { board: 14, opened: { 1: 1, 2: 2, 3: 3, 4: 4, 5: 5, 6: 6, 7: 7 } }),
    },
  },
} satisfies Record<string, ArenaGame>;
