import { chipsModule } from '../../bonus/chips/module.ts';
import { chipsStandIn, collectChips } from '../../bonus/chips/stand-in.ts';
import { oneClickMiniGameModule } from '../../bonus/one-click/module.ts';
import { heldMiniGames, holdMiniGame, miniGamesStandIn } from '../../bonus/one-click/stand-in.ts';
import { Machines } from '../../machine/api.ts';
import { answer } from '../../runtime/bus.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { type MiniGame, coins, spin } from '../../tests/mini-game.ts';
import baccaratScenes from './baccarat/baccarat.scene.ts';
import { baccaratStandIn } from './baccarat/stand-in.ts';
import { hasWonTable, tableAt, winTable } from './casino.stand-in.ts';
import chooseScene from './choose-game/choose-game.scene.ts';
import giftScenes from './gifts/gifts.scene.ts';
import { chosenFreeSpins, giveFarewell } from './gifts/gifts.stand-in.ts';
import * as casinoModules from './module.ts';
import rouletteScenes from './roulette/roulette.scene.ts';
import sicBoScenes from './sic-bo/sic-bo.scene.ts';
import { casinoStandIn } from './stand-in.ts';

function inCasino(machine: number, won: (player: Player) => unknown): MiniGame {
  const open = { machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 };
  return {
    modules: [chipsModule, oneClickMiniGameModule, ...Object.values(casinoModules)],
    standIns: [chipsStandIn, miniGamesStandIn, casinoStandIn, baccaratStandIn],
    scenes: [...rouletteScenes, ...sicBoScenes, ...baccaratScenes, ...giftScenes, chooseScene],
    won,
    opens({ session, leaveLobby }) {
      // Answers nothing but `current` of `Machines`, with a fixed bet of 1000; the cast lets one
      // entry pass for the whole. It is in place before the lobby is left, so whatever asks
      // afterwards gets this machine.
      answer({ current: Machines.current } as typeof Machines, { current: async () => open })(session);
      leaveLobby();
    },
    // A wheel may be held when the table is gone, so both must be gone before the game counts as
    // over.
    isOver: (player) => !tableAt(player, machine) && heldMiniGames(player).length === 0,
    /** After the table there may be a wheel, which tells the win of both. */
    prizes(player) {
      const [table, [gift]] = [tableAt(player, machine), heldMiniGames(player)];
      if (table) return [coins(table.accumulatedWin)];
      // Counts the first reward of each wedge. A held game whose type doesn't end in `wheel` lists
      // no prizes, and neither does a player who holds nothing.
      return gift?.type.endsWith('wheel') ? gift.wedges.map(({ rewards: [reward] }) => coins(reward!.info.skuValue)) : [];
    },
  };
}

export default {
  roulette: inCasino(491, (player) => grant(player, [item(SkuId.ROULETTE)])),
  'sic bo': inCasino(491, (player) => grant(player, [item(SkuId.SIC_BO)])),
  baccarat: inCasino(491, (player) => {
    collectChips(player, 491, { amount: 6, bet: 1000 });
    winTable(player, 491);
  }),
  'the casino of a machine': inCasino(461, (player) => {
    // Has no limit of its own: it ends when a spin has won the table.
    while (!hasWonTable(player, 461)) spin(player, 461);
  }),
  'the wheel for those who have won nothing': inCasino(461, (player) =>
    giveFarewell(player, { machine: 461, win: 0, chipsValue: 1000 }, new Random(1)),
  ),
  'free spins to choose': inCasino(491, (player) => holdMiniGame(player, chosenFreeSpins(491))),
} satisfies Record<string, MiniGame>;
