/*
 * Drives the casino bonus from the outside: a client session taps nodes by name while a server in
 * the same process holds the player's chips, tables and mini games. A test prepares the player
 * through `server.change`, starts the client with `sitDown`, then compares what the screen shows
 * or the session publishes with what the server holds. `collectChips` comes before `winTable`
 * where the bet matters, since winning a table reuses the average bet of the chips already there.
 * Screens and messages arrive asynchronously, so expectations poll, and listeners are attached
 * before the taps whose effects they record.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { newChips } from '../../bonus/chips/api.ts';
import { chipsModule } from '../../bonus/chips/module.ts';
import { chipsOf, chipsStandIn, collectChips, spendChips } from '../../bonus/chips/stand-in.ts';
import { MiniGames, MiniGameServer } from '../../bonus/one-click/api.ts';
import { offersOneClickGame } from '../../bonus/one-click/api.ts';
import { oneClickMiniGameModule } from '../../bonus/one-click/module.ts';
import { heldMiniGames, holdMiniGame, miniGamesStandIn } from '../../bonus/one-click/stand-in.ts';
import { Game } from '../../engine/game/game.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import type { ProgressNode } from '../../engine/nodes/progress.ts';
import type { Module } from '../../framework/feature.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { filling, placeOf } from '../../framework/screen/place.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Machines, MachineGameOutlet, MachineRightSlot, MachineTopSlot } from '../../machine/api.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Random } from '../../runtime/random.ts';
import { Refused, Unreachable } from '../../runtime/server.ts';
import { GameSettingsServer } from '../../runtime/server/game-settings.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { ITextResolver } from '../../runtime/words.ts';
import { item } from '../../stand-in/inventory.ts';
import { minutes } from '../../stand-in/time.ts';
import { playOf, userBonuses } from '../../store/user-bonuses/api.ts';
import { holdBonus, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { CasinoBonus } from './api.ts';
import baccaratScenes from './baccarat/baccarat.scene.ts';
import { baccaratStandIn } from './baccarat/stand-in.ts';
import { chipsAt, hasWonTable, tableAt, winTable } from './casino.stand-in.ts';
import chooseScene from './choose-game/choose-game.scene.ts';
import { chooseGameType } from './choose-game/type.ts';
import { readCasinoBonusData } from './data.ts';
import giftScenes from './gifts/gifts.scene.ts';
import { chosenFreeSpins } from './gifts/gifts.stand-in.ts';
import { giftTypes } from './gifts/types.ts';
import * as modules from './module.ts';
import { untilListening } from './open-on-demand.ts';
import rouletteScenes from './roulette/roulette.scene.ts';
import sicBoScenes from './sic-bo/sic-bo.scene.ts';
import { casinoStandIn } from './stand-in.ts';

/**
 * Every session gets the scenes of all tables, as a choice or a test row may lead to any of them.
 * `chooseScene` is a single scene, while the other imports are lists and are spread.
 */
const scenes = [...rouletteScenes, ...sicBoScenes, ...baccaratScenes, ...giftScenes, chooseScene];
/**
 * Each call builds another server, so a test can replace its answers without disturbing the next
 * one.
 */
const newServer = () => new GameServer(chipsStandIn, miniGamesStandIn, casinoStandIn, baccaratStandIn);

/** What leads away from a table, or explains it. */
const leaves = /btnBack|close_button|btnInfo|btn_info|btnClear|btnCloseInfo|btn_no|casinoBtn/;

/** The player opens the game in this machine, as after a reload. */
async function sitDown(server: GameServer, machine: number, tables: readonly Module[] = Object.values(modules)) {
  // `tables` defaults to all casino modules. The last test passes baccarat alone, so that the code
  // of the held roulette table does not arrive.
  const game = await startGame([chipsModule, oneClickMiniGameModule, ...tables], server, scenes);
  // The bet of 1000 is the same one at which the tests hand out chips.
  const open = { machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 };
  // The question for the current machine gets its answer before the lobby is left, so whoever asks
  // on the way in already finds this machine open.
  answer({ current: Machines.current } as typeof Machines, { current: async () => open })(game.session);
  game.leaveLobby();
  return game;
}

// A row doubles as the options of `winTable`. With `mayChoose` set, `winTable` does not use the
// row's `gameType`: it holds a choice instead, and the random taps decide which table is opened.
test.each([
  { gameType: 'ROULETTE', machine: 461, mayChoose: false },
  { gameType: 'SIC_BO', machine: 454, mayChoose: false },
  { gameType: 'BACCARAT', machine: 491, mayChoose: false },
  { gameType: 'ROULETTE', machine: 461, mayChoose: true },
  { gameType: 'SIC_BO', machine: 454, mayChoose: true },
  { gameType: 'BACCARAT', machine: 491, mayChoose: true },
] as const)('$gameType is played to its end by taps at random and reloads, and pays once ($mayChoose)', async (table) => {
  // The fixed seed governs the number and choice of taps in this test. The farewell gift draws
  // from a separate `Random`, so it does not follow from this seed.
  const random = new Random(7);
  const server = newServer();
  // The balance is taken after the chips are handed out, so the later difference measures what the
  // game itself pays. Six collected chips and the two that `winTable` adds make eight to play.
  const before = server.change((player) => {
    collectChips(player, table.machine, { amount: 6, bet: 1000 });
    winTable(player, table.machine, table);
    return player.coins;
  });
  // Reads everything in one `change`, so the values belong to the same moment. A table that has
  // been left yields the defaults, and `waits` stays true while a choice or a gift is still held,
  // which keeps the loop going after the last round.
  const look = () =>
    server.change((player) => {
      const { isOver = false, accumulatedWin = 0 } = tableAt(player, table.machine) ?? {};
      const waits = tableAt(player, table.machine) !== undefined || heldMiniGames(player).length > 0;
      return { waits, isOver, win: accumulatedWin, chips: chipsAt(player, table.machine), coins: player.coins };
    });
  // Set with `??=`, so the first look at a finished table counts. Coins that come in after that
  // moment cannot upset the comparison with the accumulated win.
  let atTheEnd: unknown;
  let shown = 0;
  // Each turn starts a fresh client on the same server, as a reload would. The limit of 400 ends a
  // game that gets stuck; `waits` is then still true and the expectation at the end fails.
  for (let reloads = 0; look().waits && reloads < 400; reloads++) {
    const { tappable, tap, settle, session } = await sitDown(server, table.machine);
    for (let taps = 1 + random.next(7); taps > 0; taps--) {
      // Settling before each pick lets the previous tap take effect, so the list of tappable names
      // is current.
      await settle();
      // Names that lead away, explain or clear are filtered out, so that the taps push the game
      // forward. If nothing remains, this turn passes without a tap.
      const next = random.pick(tappable().filter((name) => !leaves.test(name)));
      if (next) await tap(next);
      // The server is asked after every tap, because a finished table is held just until it is
      // left, and a look at the end of the session could come too late.
      const { isOver, win, chips, coins } = look();
      if (isOver) atTheEnd ??= { chips, isPaid: coins - before === win };
    }
    // The balance is read before the session ends. The last one read must equal the server's
    // coins, which shows that the client's wallet has kept up with the payment.
    shown = session.get(wallet).status.balance;
    session.end();
  }
  // Comparing all results in one object shows the whole outcome on failure. `chips: 0` and
  // `isPaid` together mean that the win was paid when the last chip was gone.
  expect({ atTheEnd, waits: look().waits, shown }).toEqual({ atTheEnd: { chips: 0, isPaid: true }, waits: false, shown: look().coins });
});

/**
 * Leaves the player in front of the wheel with eight chips in hand: six collected plus the gift of
 * two. The counts '7' and '8' and the fraction 7/8 in the tests below rest on this. The server is
 * returned too, so a test can change its answers afterwards.
 */
async function atTheWheel(server = newServer()) {
  server.change((player) => {
    collectChips(player, 461, { amount: 6, bet: 1000 });
    winTable(player, 461);
  });
  const game = await sitDown(server, 461);
  await game.tap('btnWelcome');
  await game.tap('btnChips');
  return { ...game, server };
}

/** The dealer asks where the chips will be played. */
function serverWithChoice(): GameServer {
  // `winTable` adds its two chips here but opens no table. What the server holds is a mini game
  // with three wedges, and a table comes into being when one of them is paid.
  const server = newServer();
  server.change((player) => {
    collectChips(player, 461, { amount: 6, bet: 1000 });
    winTable(player, 461, { mayChoose: true });
  });
  return server;
}

const { getMiniGameInfos, getGamePreview, playManualGame } = MiniGameServer;
/**
 * `Unreachable` stands for a request without a reply, whereas `Refused` is a reply that says no.
 * The rows below need different taps to get out of the two.
 */
const silence = new Unreachable('no answer');
test.each([
  { why: 'it does not come', method: getGamePreview, error: silence, taps: [] },
  { why: 'it has been made elsewhere', method: getGamePreview, error: new Refused('', 200, 404), taps: ['okBtn'] },
  { why: 'nobody can say whether there is one', method: getMiniGameInfos, error: silence, taps: ['mainBtn'] },
  { why: 'it gets lost', method: playManualGame, error: silence, taps: ['choice_1', 'okBtn', 'okBtn'] },
])('a choice of tables lets the player go when $why', async ({ method, error, taps }) => {
  // The failure is put in place while the list of mini games is being asked for, so the client
  // already knows or is just learning of the choice when the chosen method fails.
  const server = serverWithChoice();
  server.meanwhile(getMiniGameInfos.path, () => server.answer(method.path, () => Promise.reject(error)));
  const { session, tap } = await sitDown(server, 461);
  // Records each arrival and departure. The expected `[true, false]` demands that the player was
  // brought to the table and released again, once each; a client that never opened it would fail
  // as well.
  const isAtTable: boolean[] = [];
  session.on(Machines.moduleMinigame, ({ isActive }) => void isAtTable.push(isActive));
  for (const name of taps) await tap(name);
  await expect.poll(() => isAtTable).toEqual([true, false]);
});

test('whoever goes back from the choice of tables is asked again with their next chip', async () => {
  const server = serverWithChoice();
  const { see, back, tap } = await sitDown(server, 461);
  await see('choice_1');
  await back();
  // The choice is still held after going back, so one more chip is enough to bring it up and
  // `winTable` is not called again.
  server.change((player) => collectChips(player, 461, { amount: 1, bet: 1000 }));
  await tap('choice_1');
  expect(await see('btnWelcome')).toBeDefined();
});

test('a server may offer fewer tables, in an order of its own', async () => {
  const server = newServer();
  // The wedges come as baccarat with id 8 and roulette with id 7, against the client's order and
  // without client info. Neither position nor id can therefore serve to find the table; the
  // `skuId` has to.
  const wedges = [SkuId.BACCARAT, SkuId.ROULETTE].map((skuId, i) => ({
    wedgeId: 8 - i,
    info: { winAll: false, clientInfo: undefined },
    rewards: [{ info: { skuId, skuValue: 1, skuData: { fsMode: 0 } } }],
  }));
  server.change((player) => {
    collectChips(player, 461, { amount: 6, bet: 1000 });
    holdMiniGame(player, { type: chooseGameType, machine: 461, wedges });
  });
  const { see, tap, tappable } = await sitDown(server, 461);
  await see('choice_3');
  // The buttons keep their places: baccarat is `choice_3` although it comes first in the answer,
  // and `choice_2` is absent because nothing was offered for it.
  await expect.poll(() => tappable().flatMap((name) => /choice_\d/.exec(name) ?? [])).toEqual(['choice_1', 'choice_3']);
  await tap('choice_1');
  await see('btnWelcome');
  // The server sets the game type from the `skuId` of the paid wedge, so this checks that
  // `choice_1` really sent the roulette wedge and not the first in the list.
  expect(server.change((player) => tableAt(player, 461)?.gameType)).toBe('ROULETTE');
});

test('the last round is shown to its end, also where the server has closed the game by then', async () => {
  const { server, see, tap } = await atTheWheel();
  // The reply takes the chips from eight to none, so this is the last round. The number must still
  // appear and be collected, even though the state no longer names the game.
  server.answer('casino/{machineId}/play', () => ({ dices: [17], chipsAmount: 0 }));
  server.answer('casino/{machineId}/state', () => ({ guid: '' }));
  await tap('place_n17');
  await tap('btnReveal');
  await expect.poll(async () => (await see('numberTxt')).text).toBe('17');
  await tap('btnCollect');
});

// Each game stays unfinished until a spin ends, which lets the test decide when the first one
// makes room. Its `type` serves as the guid too, as nothing here looks a game up on the server.
test('a game that is started while another one runs is played after it', async () => {
  const { session } = await sitDown(newServer(), 461);
  const played: string[] = [];
  for (const type of ['first', 'second']) {
    const play = async (host: Host) => {
      played.push(type);
      await host.next(Machines.spinEnded);
      return true;
    };
    offersOneClickGame({ type, play })(session);
    session.publish(MiniGames.startByGuid, { guid: type, gameId: 1, type });
  }
  await expect.poll(() => played).toEqual(['first']);
  // Ends the first game, whose `play` then returns true. The second one may start after that and
  // not earlier.
  session.publish(Machines.spinEnded, { machine: 461 });
  await expect.poll(() => played).toEqual(['first', 'second']);
});

test('free spins that were chosen open their machine anew, once', async () => {
  const server = newServer();
  server.change((player) => holdMiniGame(player, chosenFreeSpins(491)));
  const { session, tap, settle } = await sitDown(server, 491);
  const left: unknown[] = [];
  session.on(Machines.leave, (where) => void left.push(where));
  for (const name of ['gift_1', 'btnCollect']) await tap(name);
  await expect.poll(() => left).toEqual([{ to: 491 }]);
  // The end of some other game in the same machine must not trigger the departure again, so the
  // count stays at one after settling.
  session.publish(MiniGames.finished, { guid: '', gameId: 491, type: 'another' });
  await settle();
  expect(left).toHaveLength(1);
});

test('a gift whose answer gets lost is shown after all', async () => {
  const server = newServer();
  server.change((player) => holdMiniGame(player, chosenFreeSpins(491)));
  // The first reply is lost on its way, and `okBtn` asks once more. That the server holds no mini
  // game at the end shows that the choice has been paid out.
  server.meanwhile(playManualGame.path, () => Promise.reject(new Unreachable()));
  const { tap } = await sitDown(server, 491);
  for (const name of ['gift_1', 'okBtn', 'btnCollect']) await tap(name);
  expect(server.change((player) => heldMiniGames(player))).toEqual([]);
});

test('a gift whose choice gets no answer closes, and waits for another time', async () => {
  const server = newServer();
  server.change((player) => holdMiniGame(player, chosenFreeSpins(491)));
  // Here the answer is replaced altogether, so the repeat after the first `okBtn` fails too and
  // the second `okBtn` closes the gift. `canceled` is what tells the rest of the client.
  server.answer(playManualGame.path, () => Promise.reject(new Unreachable()));
  const { session, tap } = await sitDown(server, 491);
  const left: unknown[] = [];
  session.on(MiniGames.canceled, (game) => void left.push(game));
  for (const name of ['gift_1', 'okBtn', 'okBtn']) await tap(name);
  await expect.poll(() => left).toHaveLength(1);
});

test('the card that is tapped holds the free spins that the server has drawn, and the others the rest', async () => {
  const server = newServer();
  // Three different counts make the cards distinguishable: 3, 5 and 8 carry the wedge ids 1, 2 and
  // 3.
  const wedges = [3, 5, 8].map((count, i) => ({
    wedgeId: i + 1,
    info: { winAll: false, clientInfo: { fsAmounts: [String(count)] } },
    rewards: [{ info: { skuId: SkuId.COINS, skuValue: count, skuData: undefined } }],
  }));
  server.change((player) => holdMiniGame(player, { type: giftTypes.freeSpinsPicker, machine: 461, wedges }));
  // Whatever card is tapped, the server draws the third wedge. `gift_0` must then show 8, and the
  // remaining 3 and 5 fill the other cards in their order.
  server.answer(MiniGameServer.playManualGame.path, () => ({ wedge: wedges[2] }));
  const { session, see, tap } = await sitDown(server, 461);
  // With the bare pattern as text, a card shows just its number, and the comparison does not
  // depend on any wording.
  session.get(ITextResolver).getString = () => '{0}';
  await tap('gift_0');
  await see('btnCollect');
  const cards = await Promise.all([0, 1, 2].map((i) => see(`gift_${i}Txt`)));
  expect(cards.map(({ text }) => text)).toEqual(['8', '3', '5']);
});

test('a game that waits in a machine neither follows the player to the lobby nor holds up others there', async () => {
  const { session, returnToLobby } = await sitDown(newServer(), 461);
  const told: string[] = [];
  // No spin ends in this test, so this game would run forever if the return to the lobby did not
  // cancel it.
  const waits = (host: Host) => host.next(Machines.spinEnded).then(() => true);
  offersOneClickGame({ type: 'waits', play: waits })(session);
  offersOneClickGame({ type: 'plays', play: async () => true })(session);
  for (const event of ['canceled', 'finished'] as const) session.on(MiniGames[event], ({ type }) => void told.push(`${type}: ${event}`));
  session.publish(MiniGames.startByGuid, { guid: '1', gameId: 461, type: 'waits' });
  returnToLobby();
  // Machine 0 is the lobby here. The second game can finish only if the first no longer occupies
  // the queue.
  session.publish(MiniGames.startByGuid, { guid: '2', gameId: 0, type: 'plays' });
  await expect.poll(() => told).toEqual(['waits: canceled', 'plays: finished']);
});

// The rows set the preference: a game for this very machine comes first (461, index 1), then one
// that names no machine (`{}`, index 1 in the second row). A game for 454 is not taken, so the
// last row plays nothing. `featureId` may be text or a number.
test.each([
  { infos: [{ featureId: '454' }, { featureId: 461 }, {}], plays: '1' },
  { infos: [{ featureId: '454' }, {}], plays: '1' },
  { infos: [{ featureId: '454' }], plays: undefined },
])('of $infos the game $plays is played in machine 461', async ({ infos, plays }) => {
  const server = newServer();
  const { session } = await sitDown(server, 461);
  const played: string[] = [];
  // `push` returns the new length, at least 1, so `play` records the guid and reports success in
  // one expression.
  offersOneClickGame({ type: 'any', play: async (_, { guid }) => played.push(guid) > 0 })(session);
  server.answer(getMiniGameInfos.path, () => ({ games: infos.map((info, i) => ({ gameId: String(i), type: 'any', info })) }));
  // The wait begins before the start is published, or a quick end could be missed. It is also
  // fulfilled where no game fits, which lets the third row finish.
  const finished = session.next(MiniGames.finished);
  session.publish(MiniGames.startByType, { guid: '', gameId: 461, type: 'any' });
  await finished;
  expect(played[0]).toBe(plays);
});

test('without the settings the machines lead to their usual tables', async () => {
  const server = newServer();
  server.change((player) => {
    collectChips(player, 461, { amount: 6, bet: 1000 });
    winTable(player, 461);
  });
  // The settings fail before the client starts, so the way from machine 461 to its table has to
  // work without them.
  server.answer(GameSettingsServer.read.path, () => Promise.reject(new Unreachable('no answer')));
  const { see } = await sitDown(server, 461);
  expect(await see('btnWelcome')).toBeDefined();
});

test.each([{ settings: undefined }, { settings: { machines: { 454: { gameType: 'SIC_BO' }, 491: { gameType: 'BACCARAT' } } } }])(
  'a game of roulette from the inbox leads to its own machine, and to no other table that waits ($settings)',
  async ({ settings }) => {
    const server = new GameServer(chipsStandIn, miniGamesStandIn, casinoStandIn, userBonusStandIn);
    server.answer(GameSettingsServer.read.path, () => ({ settings }));
    // Two things wait for the player: an open table of dice in machine 454 and a roulette game in
    // the inbox. Taking the first table that waits would give 454 and fail.
    server.change((player) => {
      collectChips(player, 454, { amount: 6, bet: 1000 });
      winTable(player, 454);
      holdBonus(player, 'PROMOTION', [item(SkuId.ROULETTE, 1)]);
    });
    const { session } = await startGame(Object.values(modules), server, scenes);
    await session.get(userBonuses).refresh();
    const [bonus] = session.get(userBonuses).held;
    // The way to play a bonus is registered some time after the start, so it is polled for before
    // it is called.
    await expect.poll(() => playOf(session, bonus!)).toBeDefined();
    expect(await playOf(session, bonus!)!(session, bonus!)).toEqual({ machineId: 491 });
  },
);

/**
 * Presses the node directly, both times in the same turn of the event loop. The `tap` of the test
 * kit is awaited, which would let the client react between the two and hide a chip laid twice.
 */
function tapTwice({ press }: SceneNode): void {
  for (let taps = 0; taps < 2; taps++) {
    press!.begin();
    press!.end();
  }
}

test('two quick taps lay one chip, and a chip can be taken back', async () => {
  const { see, tap, settle } = await atTheWheel();
  tapTwice(await see('place_red'));
  await settle();
  const look = async () => {
    const [text, bar, clear] = await Promise.all(['chipsLeftTxt', 'progress', 'btnClear'].map((id) => see(id)));
    return { left: text!.text, bar: (bar as unknown as ProgressNode).value, mayClear: clear!.enabled };
  };
  // The first look is stored before the chip is taken back. One chip of eight laid gives '7' and
  // 7/8; clearing restores '8' and a full bar, and leaves nothing more to clear.
  const seen = [await look()];
  await tap('btnClear');
  seen.push(await look());
  expect(seen).toEqual([
    { left: '7', bar: 7 / 8, mayClear: true },
    { left: '8', bar: 1, mayClear: false },
  ]);
});

test('whoever comes back to a game finds the bar of chips as they have left it', async () => {
  const { session, see, tap, settle } = await atTheWheel();
  for (const name of ['place_red', 'btnReveal', 'btnBack']) await tap(name);
  await settle();
  session.publish(CasinoBonus.open, { gameId: '461', resourceId: '', isAsked: true });
  await see('btnWelcome');
  // The bar measures against the eight chips the game began with. Measured against the seven that
  // are left, it would come back full.
  expect(((await see('progress')) as unknown as ProgressNode).value).toBe(7 / 8);
});

test.each([
  { machine: 461, gameType: 'ROULETTE', taps: ['btnWelcome', 'btnChips', 'place_n17', 'btnReveal'] },
  { machine: 454, gameType: 'SIC_BO', taps: ['btnWelcome', 'place_big', 'btnReveal'] },
  { machine: 491, gameType: 'BACCARAT', taps: ['btn_start', 'bet_player', 'btn_deal'] },
])('the back button leaves no round of $gameType, but the table after it', async ({ machine, taps }) => {
  const server = newServer();
  server.change((player) => {
    collectChips(player, machine, { amount: 6, bet: 1000 });
    winTable(player, machine);
  });
  const { session, tap, settle, back, see } = await sitDown(server, machine);
  const isAtTable: boolean[] = [];
  session.on(Machines.moduleMinigame, ({ isActive }) => void isAtTable.push(isActive));
  // Holds the reply back: until the request arrives this does nothing, then it becomes the
  // function that lets the play request go on. Inside this test the name hides the imported
  // `answer`.
  let answer = () => {};
  server.meanwhile(machine === 491 ? 'baccarat/{gameId}/play' : 'casino/{machineId}/play', () => new Promise<void>((go) => (answer = go)));
  for (const name of taps) await tap(name);
  await settle();
  await back();
  await settle();
  // A copy is needed, since `isAtTable` goes on growing. It proves that the back button during the
  // open request did not end the visit.
  const during = [...isAtTable];
  answer();
  const way = await see(machine === 491 ? 'close_button' : 'btnBack');
  // The way out opens again once the round has been shown, so the second `back` waits for that.
  await expect.poll(() => way.enabled).toBe(true);
  await back();
  await expect.poll(() => [during, isAtTable]).toEqual([[true], [true, false]]);
});

test.each([
  { why: 'the player wants to see it', machine: 461, isWon: false, taps: ['casinoBtn', 'mainBtn'] },
  { why: 'the dice have been won', machine: 454, isWon: true, taps: ['mainBtn'] },
])('a table that cannot be read says so when $why, and its chips stay new', async ({ machine, isWon, taps }) => {
  const server = newServer();
  const { session, tap, settle, screen } = await sitDown(server, machine);
  offer(session, MachineRightSlot, screen);
  // The client must have read the state without chips first. The six that follow then count as
  // new, and not as something it found on arrival.
  await expect.poll(() => server.calls).toContain('casino/{machineId}/state');
  await settle();
  server.change((player) => {
    collectChips(player, machine, { amount: 6, bet: 1000 });
    if (isWon) winTable(player, machine);
  });
  server.answer('casino/{machineId}/config', () => Promise.reject(silence));
  for (const name of taps) await tap(name);
  // Chips lose their newness when the table is really shown. As the config could not be read, the
  // mark has to survive, so that the table can be offered later.
  expect(session.get(newChips).hasNewData(machine)).toBe(true);
});

test('where no chip has been collected yet, the table leads back to the reels', async () => {
  const { session, tap } = await sitDown(newServer(), 461);
  const isAtTable: boolean[] = [];
  session.on(Machines.moduleMinigame, ({ isActive }) => void isAtTable.push(isActive));
  const casinoBonusData = (await readCasinoBonusData(session, '461'))!;
  // The table's code is loaded on demand, and a message published before anyone listens would be
  // lost.
  await untilListening(session, 'ROULETTE');
  session.publish(CasinoBonus.showInfo, { identifier: { gameId: '461', resourceId: '' }, casinoBonusData });
  await tap('btnReveal');
  await expect.poll(() => isAtTable).toEqual([true, false]);
});

test('at the dice the chips are in the hand at once, and worth what the server says', async () => {
  const server = newServer();
  server.change((player) => collectChips(player, 454, { amount: 6, bet: 1000 }));
  // The server's figures differ on purpose from what was collected: 3 chips worth 700, not 6 at
  // 1000. Laying one on `place_big` leaves 2.
  server.answer('casino/{machineId}/state', () => ({ guid: 'held', round: 1, chipsAmount: 3, chipsValue: 700, multiplier: 1 }));
  const { see, tap } = await sitDown(server, 454);
  await tap('btnWelcome');
  await tap('place_big');
  expect([(await see('chipValueTxt')).text, (await see('chipsLeftTxt')).text]).toEqual(['700', '2']);
});

test('whoever would rather not play leaves the table before its first round', async () => {
  const server = newServer();
  server.change((player) => {
    collectChips(player, 454, { amount: 6, bet: 1000 });
    winTable(player, 454);
  });
  const { session, tap } = await sitDown(server, 454);
  const isAtTable: boolean[] = [];
  session.on(Machines.moduleMinigame, ({ isActive }) => void isAtTable.push(isActive));
  // The way out is taken before `btnWelcome`, so no chip has been laid and no request to play has
  // been made.
  await tap('btnBack');
  await expect.poll(() => isAtTable).toEqual([true, false]);
});

test('no finger reaches the table through its rules', async () => {
  const { session, see, tap } = await atTheWheel();
  const place = await see('place_n17');
  // Asks which node a touch at the middle of the place would hit, in screen coordinates. The value
  // before the rules open proves that the point is right; afterwards another node, or none, must
  // be there.
  const reached = () => session.get(Game).touches.nodeAt(place.toScreen({ x: place.width / 2, y: place.height / 2 }));
  const before = reached();
  await tap('btnInfo');
  expect([before === place, reached() === place]).toEqual([true, false]);
});

test('a chip that stays after a tie can be moved to another bet', async () => {
  const server = newServer();
  server.change((player) => {
    collectChips(player, 491, { amount: 1, bet: 1000 });
    // With `added: 0` the single collected chip is the only one, and it is spent in the next step.
    // What remains is the standing bet, without which the game would count as over at zero chips.
    winTable(player, 491, { added: 0 });
    spendChips(player, 491, 1);
    Object.assign(tableAt(player, 491)!, { round: 1, standing: ['player'] });
  });
  const { tap } = await sitDown(server, 491);
  // `bet_player` picks up the chip that stands there and `bet_banker` lays it anew. The round
  // going from 1 to 2 shows that the server accepted the deal although no chip was left in the
  // hand.
  for (const button of ['bet_player', 'bet_banker', 'btn_deal']) await tap(button);
  await expect.poll(() => server.change((player) => tableAt(player, 491)?.round)).toBe(2);
});

test('among cards, too, two quick taps bet one chip', async () => {
  const server = newServer();
  server.change((player) => {
    collectChips(player, 491, { amount: 6, bet: 1000 });
    winTable(player, 491);
  });
  const { see, tap, settle } = await sitDown(server, 491);
  await tap('btn_start');
  tapTwice(await see('bet_player'));
  await settle();
  expect((await see('txt_chips')).text).toBe('7');
});

test('without an answer the player keeps their chips, and plays the round once more', async () => {
  const { server, see, tap } = await atTheWheel();
  const silent = new Unreachable('no answer');
  // The handler reads this flag on each request, so the same answer first fails and later
  // succeeds.
  let isSilent = true;
  server.answer('casino/{machineId}/play', () => {
    if (isSilent) throw silent;
    return { dices: [17], accumulatedWin: 36_000, chipsAmount: 7 };
  });
  await tap('place_n17');
  await tap('btnReveal');
  await tap('okBtn');
  await tap('btnChips');
  // Read after the failed round: the chip laid on 17 is back, so eight are in hand again. The
  // repeated round then takes the seven from the server's reply.
  const before = (await see('chipsLeftTxt')).text;
  isSilent = false;
  await tap('place_n17');
  await tap('btnReveal');
  await expect.poll(async () => (await see('winValueTxt')).text).toBe('36,000');
  expect([before, (await see('chipsLeftTxt')).text]).toEqual(['8', '7']);
});

test('the table of a machine stands in its screen, whose bar leads away between the rounds', async () => {
  const server = newServer();
  server.change((player) => {
    collectChips(player, 461, { amount: 6, bet: 1000 });
    winTable(player, 461);
  });
  const { session, tap, screen } = await sitDown(server, 461);
  const [room, bar] = [filling(screen), filling(screen)];
  offer(session, MachineGameOutlet, room);
  offer(session, MachineTopSlot, bar);
  for (const name of ['btnWelcome', 'btnChips', 'place_n17']) await tap(name);
  // Taken between the rounds, with a chip laid but nothing sent: the table is inside the room, the
  // place is not locked and the bar can be used.
  const seen: unknown[] = [room.find('place_n17') !== undefined, placeOf(session)!.isLocked, bar.enabled];
  let answer = () => {};
  server.meanwhile('casino/{machineId}/play', () => new Promise<void>((go) => (answer = go)));
  await tap('btnReveal');
  // While the play request is held back, the bar must not lead away. It comes back once the reply
  // is let through.
  await expect.poll(() => bar.enabled).toBe(false);
  answer();
  await expect.poll(() => bar.enabled).toBe(true);
  await tap('btnBack');
  await expect.poll(() => room.find('place_n17')).toBeUndefined();
  expect(seen).toEqual([true, false, true]);
});

test.each([
  { machine: 461, gameType: 'ROULETTE' },
  { machine: 454, gameType: 'SIC_BO' },
])('a new chip lets the table of $gameType show itself, until the next touch', async ({ machine }) => {
  const server = newServer();
  const { session, see, tap, settle } = await sitDown(server, machine);
  const isAtTable: boolean[] = [];
  session.on(Machines.moduleMinigame, ({ isActive }) => void isAtTable.push(isActive));
  await settle();
  // Two chips without `winTable`: the table is not won yet, so this is a mere showing of the new
  // count.
  server.change((player) => collectChips(player, machine, { amount: 2, bet: 1000 }));
  const left = await see('chipsLeftTxt');
  await expect.poll(() => left.text).toBe('2');
  // `btnInfo` would open the rules in a normal visit. During such a showing, any touch is to end
  // it, so this tap leads back to the reels.
  await tap('btnInfo');
  await expect.poll(() => isAtTable).toEqual([true, false]);
});

test('spins bring chips, which open the table once the reels rest', async () => {
  const server = newServer();
  const { session, see, tappable, settle } = await sitDown(server, 461);
  await expect.poll(() => server.calls).toContain('casino/{machineId}/state');
  await settle();
  session.publish(Machines.spinStarted, { machine: 461, bet: 1000 });
  // Spins on the server until a table or a choice is held. For a player without any table yet a
  // spin brings a chip with a chance of 1/4, so this takes few spins.
  while (!server.change((player) => hasWonTable(player, 461))) server.spin({ machine: 461 });
  await settle();
  // Read before the end of the spin is published, when the table is already won on the server but
  // must not yet cover the reels.
  const whileSpinning = tappable().filter((name) => name.includes('btnWelcome'));
  session.publish(Machines.spinEnded, { machine: 461 });
  // Winning by spins may lead straight to the table or to the choice first, so whichever appears
  // first is accepted.
  const opened = await Promise.race([see('btnWelcome'), see('choice_1')]);
  expect([whileSpinning, opened.id]).toEqual([[], expect.stringMatching(/btnWelcome|choice_1/)]);
});

test('chips of which no message has told are found after a spin', async () => {
  const server = newServer();
  const { session, settle } = await sitDown(server, 461);
  await expect.poll(() => server.calls).toContain('casino/{machineId}/state');
  await settle();
  // Changes the amount directly and goes around `collectChips`, so the client has to find the
  // chips by asking.
  server.change((player) => void (chipsOf(player, 461).chipsAmount += 2));
  const shown: number[] = [];
  session.on(CasinoBonus.autoShowStart, ({ chips }) => void shown.push(chips.chipsAmount));
  // Two minutes pass so that asking again is due when the spin ends. The second spin follows at
  // once and must not cause another request.
  server.skip(minutes(2));
  session.publish(Machines.spinEnded, { machine: 461 });
  await expect.poll(() => shown).toEqual([2]);
  await settle();
  // Remembers how many calls were made so far, so that the check below looks at those after the
  // second spin.
  const asked = server.calls.length;
  session.publish(Machines.spinEnded, { machine: 461 });
  await settle();
  expect(server.calls.slice(asked)).not.toContain('chips/state'); // not after each spin
});

test('a table whose code does not come lets the player go after some seconds', async () => {
  // The fakes cover the timers and `performance`, so the wait can be skipped while everything else
  // runs on. The hook restores them even if the test fails, or later tests would stand still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const server = newServer();
  // The game type is given explicitly, as machine 491 would otherwise get its usual table, whose
  // module is the one being loaded.
  server.change((player) => winTable(player, 491, { gameType: 'ROULETTE' }));
  const { session, screen, tap, settle } = await sitDown(server, 491, [modules.baccarat]);
  offer(session, MachineRightSlot, screen);
  await tap('casinoBtn');
  await settle();
  // Eleven seconds go past the client's wait. The async variant lets promises resolve between
  // timers, so the message with `okBtn` can be built before it is tapped.
  await vi.advanceTimersByTimeAsync(11_000);
  await expect(tap('okBtn')).resolves.toBeUndefined();
});
