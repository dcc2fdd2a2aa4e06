import { expect, test } from 'vitest';
import { chipsModule } from '../../bonus/chips/module.ts';
import { chipsStandIn, collectChips } from '../../bonus/chips/stand-in.ts';
import { miniGamesStandIn } from '../../bonus/mini-games/stand-in.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Machine } from '../../machine/api.ts';
import { answer } from '../../runtime/bus.ts';
import { Random } from '../../runtime/random.ts';
import { oneClickMiniGameModule } from '../one-click/module.ts';
import baccaratScenes from './baccarat/baccarat.scene.ts';
import { baccaratStandIn } from './baccarat/stand-in.ts';
import { chipsAt, tableAt, winTable } from './casino.server.ts';
import chooseScene from './choose-game/choose-game.scene.ts';
import * as modules from './module.ts';
import rouletteScenes from './roulette/roulette.scene.ts';
import sicBoScenes from './sic-bo/sic-bo.scene.ts';
import { casinoStandIn } from './stand-in.ts';

const scenes = [...rouletteScenes, ...sicBoScenes, ...baccaratScenes, chooseScene];
const newServer = () => new GameServer(chipsStandIn, miniGamesStandIn, casinoStandIn, baccaratStandIn);

/** The player opens the game in this machine, as after a reload. */
async function sitDown(server: GameServer, machine: number) {
  const game = await startGame([chipsModule, oneClickMiniGameModule, ...Object.values(modules)], server, scenes);
  const open = { machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 };
  answer({ current: Machine.current } as typeof Machine, { current: async () => open })(game.session);
  game.leaveLobby();
  return game;
}

test.each([
  { gameType: 'ROULETTE', machine: 461, mayChoose: false },
  { gameType: 'SIC_BO', machine: 454, mayChoose: false },
  { gameType: 'BACCARAT', machine: 491, mayChoose: false },
  { gameType: 'ROULETTE', machine: 461, mayChoose: true },
] as const)('$gameType is played to its end by taps at random and reloads, and pays once ($mayChoose)', async (table) => {
  const random = new Random(7);
  const server = newServer();
  const before = server.change((player) => {
    collectChips(player, table.machine, { amount: 6, bet: 1000 });
    winTable(player, table.machine, table);
    return player.coins;
  });
  let win = 0;
  for (let taps = 0; server.change((player) => tableAt(player, table.machine)) && taps < 400; taps++) {
    const { tappable, tap, settle, session } = await sitDown(server, table.machine);
    const steps = 1 + random.next(7);
    for (let step = 0; step < steps; step++) {
      await settle();
      const open = tappable().filter((name) => !/btnBack|close_button|btnInfo|btn_info|btnClear|btnCloseInfo|btn_no/.test(name));
      const next = random.pick(open);
      if (next) await tap(next);
      win = server.change((player) => tableAt(player, table.machine)?.accumulatedWin ?? win);
    }
    session.end();
  }
  const left = server.change((player) => ({
    isOpen: Boolean(tableAt(player, table.machine)),
    chips: chipsAt(player, table.machine),
    paid: player.coins - before,
  }));
  expect(left).toEqual({ isOpen: false, chips: 0, paid: win });
});
