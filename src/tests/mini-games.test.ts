/**
 * Every mini game, played to its end by taps at random, with a new page after each step.
 * `SEED=7 npx vitest run --project unit src/tests/mini-games.test.ts` plays them by other choices and with other luck.
 */

import { afterEach, expect, onTestFailed, test, vi } from 'vitest';
import { chipsModule } from '../bonus/chips/module.ts';
import { chipsStandIn, collectChips } from '../bonus/chips/stand-in.ts';
import { heldMiniGames, holdMiniGame, miniGamesStandIn } from '../bonus/mini-games/stand-in.ts';
import { Game } from '../engine/game/game.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import type { SceneSource } from '../engine/scenes/source.ts';
import { recovery } from '../features/app/recovery/module.ts';
import { recoveryStandIn, unfinishedOf } from '../features/app/recovery/stand-in.ts';
import { timeChallengesStandIn } from '../features/events/time-challenges/stand-in.ts';
import type { Module } from '../framework/feature.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import { Machine } from '../machine/api.ts';
import baccaratScenes from '../minigames/casino/baccarat/baccarat.scene.ts';
import { baccaratStandIn } from '../minigames/casino/baccarat/stand-in.ts';
import { tableAt, winTable } from '../minigames/casino/casino.server.ts';
import chooseScene from '../minigames/casino/choose-game/choose-game.scene.ts';
import giftScenes from '../minigames/casino/gifts/gifts.scene.ts';
import { chosenFreeSpins, giveFarewell } from '../minigames/casino/gifts/gifts.server.ts';
import * as casinoModules from '../minigames/casino/module.ts';
import rouletteScenes from '../minigames/casino/roulette/roulette.scene.ts';
import type { GameType } from '../minigames/casino/server.ts';
import sicBoScenes from '../minigames/casino/sic-bo/sic-bo.scene.ts';
import { casinoStandIn } from '../minigames/casino/stand-in.ts';
import drinksScenes from '../minigames/drinks-on-us/drinks.scene.ts';
import { drinksOnUsModule } from '../minigames/drinks-on-us/module.ts';
import { holdDrinks } from '../minigames/drinks-on-us/stand-in.ts';
import { Elevator } from '../minigames/elevator/api.ts';
import { elevatorModule } from '../minigames/elevator/module.ts';
import elevatorPopups from '../minigames/elevator/popups.scene.ts';
import rideScenes from '../minigames/elevator/ride.scene.ts';
import { castleRide } from '../minigames/elevator/settings.ts';
import { elevatorStandIn, giveExtraPick, holdRide, ridesOf } from '../minigames/elevator/stand-in.ts';
import gachaScenes from '../minigames/gacha/gacha.scene.ts';
import { gachaGameModule } from '../minigames/gacha/module.ts';
import { capsulesOf, gachaGameStandIn, holdGachaGame } from '../minigames/gacha/stand-in.ts';
import { GoForIt } from '../minigames/go-for-it/api.ts';
import goForItScenes from '../minigames/go-for-it/go4it.scene.ts';
import { go4It } from '../minigames/go-for-it/module.ts';
import { bundleId, collectionOf, gameOf, goForItStandIn } from '../minigames/go-for-it/stand-in.ts';
import { heroGames } from '../minigames/hero-games/module.ts';
import { heroGamesStandIn } from '../minigames/hero-games/stand-in.ts';
import heroesScenes from '../minigames/heroes/heroes.scene.ts';
import { heroesMiniGamesModule } from '../minigames/heroes/module.ts';
import { holdLion, holdWolf } from '../minigames/heroes/stand-in.ts';
import { playMiniGame } from '../minigames/hidden-object/game.ts';
import { hiddenObjectModule } from '../minigames/hidden-object/module.ts';
import searchScenes from '../minigames/hidden-object/round.scene.ts';
import { collectSet, hiddenObjectStandIn, stateOf } from '../minigames/hidden-object/stand-in.ts';
import { luckySpinModule } from '../minigames/lucky-spin/module.ts';
import { holdSpins, luckySpinStandIn, prizes, spinsOf } from '../minigames/lucky-spin/stand-in.ts';
import { MysteryGift } from '../minigames/mystery-gift/api.ts';
import giftBoxScenes from '../minigames/mystery-gift/gift.scene.ts';
import { winOf } from '../minigames/mystery-gift/model.ts';
import { mysteryGiftModule } from '../minigames/mystery-gift/module.ts';
import type { BoxOption } from '../minigames/mystery-gift/server.ts';
import { holdMysteryGift, mysteryGiftStandIn, optionsIn } from '../minigames/mystery-gift/stand-in.ts';
import { oneClickMiniGameModule } from '../minigames/one-click/module.ts';
import pachinkoScenes from '../minigames/pachinko/game.scene.ts';
import { pachinko } from '../minigames/pachinko/module.ts';
import pachinkoPopups from '../minigames/pachinko/popups.scene.ts';
import { holdBoard, pachinkoOf, pachinkoStandIn } from '../minigames/pachinko/stand-in.ts';
import { PuzzleCardGame } from '../minigames/puzzle-cards/api.ts';
import { puzzleCardGame } from '../minigames/puzzle-cards/module.ts';
import puzzleScenes from '../minigames/puzzle-cards/puzzles.scene.ts';
import { puzzles } from '../minigames/puzzle-cards/puzzles.ts';
import { holdPuzzle, puzzleCardsStandIn, puzzlesOf } from '../minigames/puzzle-cards/stand-in.ts';
import { answer, type BusRequest, isServed } from '../runtime/bus.ts';
import { range, sum } from '../runtime/numbers.ts';
import { Random } from '../runtime/random.ts';
import { segments } from '../runtime/server/flags.ts';
import { wallet } from '../runtime/wallet.ts';
import { usualBet } from '../stand-in/economy.ts';
import { LoggedIn } from '../stand-in/events.ts';
import { switchFor } from '../stand-in/flags.ts';
import { amountOf, bundleOf, type Item, item } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import type { StandIn } from '../stand-in/stand-in.ts';
import { currencyStandIn } from '../store/balance/stand-in.ts';
import { bundlesStandIn } from '../store/bundles/stand-in.ts';
import { paymentPageStandIn } from '../store/pages/stand-in.ts';
import { getSkuAmount, SkuId } from '../store/rewards/api.ts';
import { heldBonuses, userBonusStandIn } from '../store/user-bonuses/stand-in.ts';

/** The server's luck repeats itself, too: its games draw from here when they are loaded. */
const seed = vi.hoisted(() => {
  const first = Number(process.env['SEED'] ?? 1);
  let state = first;
  Math.random = () => (state = (state * 48_271 + 11) % 2_147_483_647) / 2_147_483_647;
  return first;
});

await import('../store/offer-box/stand-in.ts'); // the settings of an offer after the balls

type Page = Awaited<ReturnType<typeof startGame>>;
type Button = ReturnType<Page['buttons']>[number];

interface MiniGame {
  readonly modules: readonly Module[];
  readonly standIns: readonly StandIn[];
  readonly scenes?: readonly SceneSource[];
  /** What the player has won to play it. */
  readonly given: (player: Player) => unknown;
  /** Brings the player to it on a new page, unless it comes by itself. */
  readonly opens?: (page: Page, server: GameServer) => unknown;
  /** What can be touched, and is no button. */
  readonly things?: (page: Page, server: GameServer) => readonly Button[];
  readonly isOver: (player: Player) => boolean;
  /** One of these it will have brought by its end. When it is over, the server may no longer know. */
  readonly wins: (player: Player) => readonly (readonly Item[])[];
}

/** Leads away from the game or explains it. */
const leaves = /#(close|exit|back|info|btn_?(back|close|info)|casinoBtn)/i;
/** Costs something, takes back, or gives up what was won. */
const costs = /#(buy|booster|offerItem|plus|minus|later|postpone|giveUp|btn_?(clear|no|price)|bigSKU)/i;

const coins = (amount: number) => [item(SkuId.COINS, amount)];
/** What can be counted of it. */
const worthOf = (items: readonly Item[]) => ({ coins: getSkuAmount(items, SkuId.COINS), gems: getSkuAmount(items, SkuId.GEMS) });

/** Asks for the game as soon as it is there. */
const asks =
  <A, R>(method: BusRequest<A, R>, args: A) =>
  async ({ session }: Page) => {
    await expect.poll(() => isServed(session, method)).toBe(true);
    return session.ask(method, args);
  };

/** Whoever has begun is brought back by themselves. */
const asksOnce =
  <A, R>(method: BusRequest<A, R>, args: A) =>
  async (page: Page, server: GameServer) => {
    if (server.change((player) => unfinishedOf(player).recoverableTypes.length) === 0) await asks(method, args)(page);
  };

// --- the games ----------------------------------------------------------------------------------------------------

function atMachine(machine: number, given: (player: Player) => unknown): MiniGame {
  const open = { machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 };
  return {
    modules: [chipsModule, oneClickMiniGameModule, ...Object.values(casinoModules)],
    standIns: [chipsStandIn, miniGamesStandIn, casinoStandIn, baccaratStandIn],
    scenes: [...rouletteScenes, ...sicBoScenes, ...baccaratScenes, ...giftScenes, chooseScene],
    given,
    opens({ session, leaveLobby }) {
      answer({ current: Machine.current } as typeof Machine, { current: async () => open })(session);
      leaveLobby();
    },
    isOver: (player) => !tableAt(player, machine) && heldMiniGames(player).length === 0,
    /** After the table there may be a wheel, which pays its win once more. */
    wins(player) {
      const [table, [gift]] = [tableAt(player, machine), heldMiniGames(player)];
      if (table) return [coins(table.accumulatedWin)];
      return gift?.type.endsWith('wheel') ? gift.wedges.map(({ rewards: [reward] }) => coins(reward!.info.skuValue)) : [];
    },
  };
}
const table = (machine: number, gameType: GameType, mayChoose = false) =>
  atMachine(machine, (player) => {
    collectChips(player, machine, { amount: 6, bet: 1000 });
    winTable(player, machine, { gameType, mayChoose });
  });

const board = (boardId: number, isDeluxe = false): MiniGame => ({
  modules: [recovery, pachinko],
  standIns: [recoveryStandIn, userBonusStandIn, paymentPageStandIn, pachinkoStandIn],
  scenes: [...pachinkoScenes, ...pachinkoPopups],
  given: (player) => holdBoard(player, { boardId, isDeluxe, balls: undefined, maxWin: undefined, jackpotBalls: undefined }),
  isOver: (player) => pachinkoOf(player).games.length === 0,
  wins: (player) => pachinkoOf(player).games.map((game) => [...coins(game.coins), item(SkuId.GEMS, game.gems)]),
});

const hero = (given: (player: Player) => unknown): MiniGame => ({
  modules: [heroesMiniGamesModule],
  standIns: [miniGamesStandIn],
  scenes: heroesScenes,
  given,
  isOver: (player) => heldMiniGames(player).length === 0,
  wins: (player) =>
    heldMiniGames(player).flatMap(({ wedges }) =>
      wedges.map(({ rewards }) => rewards.map(({ info: { skuId, skuValue } }) => item(skuId, skuValue))),
    ),
});

const heldDrinks = (player: Player) => [...heldBonuses(player, 'DRINKS_ON_US'), ...heldBonuses(player, 'DRINKS_ON_US_WIN_ALL')];
const drinks = (isWinAll: boolean): MiniGame => ({
  modules: [drinksOnUsModule],
  standIns: [userBonusStandIn],
  scenes: drinksScenes,
  given: (player) => holdDrinks(player, { isWinAll }),
  isOver: (player) => heldDrinks(player).length === 0,
  wins: (player) => heldDrinks(player).map(({ items }) => items),
});

const games: Readonly<Record<string, MiniGame>> = {
  roulette: table(461, 'ROULETTE'),
  'sic bo': table(454, 'SIC_BO'),
  baccarat: table(491, 'BACCARAT'),
  'a table that the player chooses': table(461, 'ROULETTE', true),
  'the wheel for those who have won nothing': atMachine(461, (player) =>
    giveFarewell(player, { machine: 461, win: 0, chipsValue: 1000 }, new Random(seed)),
  ),
  'free spins to choose': atMachine(491, (player) => holdMiniGame(player, chosenFreeSpins(491))),
  pachinko: board(1),
  'hot pachinko': board(2),
  'deluxe pachinko': board(2, true),
  elevator: {
    modules: [recovery, heroGames, elevatorModule],
    standIns: [recoveryStandIn, elevatorStandIn, heroGamesStandIn, paymentPageStandIn, timeChallengesStandIn],
    scenes: [...rideScenes, ...elevatorPopups],
    given(player) {
      holdRide(player);
      range(9).forEach(() => giveExtraPick(player)); // bombs end no ride
    },
    opens: asksOnce(Elevator.start, { ...castleRide, activationSource: 'REWARD' }),
    isOver: (player) => ridesOf(player).held.length === 0,
    wins: (player) => ridesOf(player).held.map(({ rewards }) => rewards),
  },
  ...Object.fromEntries(
    puzzles.map(({ gameType, skinType }): [string, MiniGame] => [
      `puzzle ${skinType}`,
      {
        modules: [recovery, heroGames, puzzleCardGame],
        standIns: [recoveryStandIn, puzzleCardsStandIn, heroGamesStandIn, paymentPageStandIn],
        scenes: puzzleScenes,
        given: (player) => holdPuzzle(player, gameType),
        opens: asksOnce(PuzzleCardGame.tryRestore, { gameType, gameId: '' }),
        isOver: (player) => puzzlesOf(player).held.length === 0,
        wins: (player) => puzzlesOf(player).held.map(({ prizes: cards, opened }) => opened.map(({ itemId }) => cards[itemId]!)),
      },
    ]),
  ),
  lion: hero((player) => holdLion(player, 3)),
  wolf: hero((player) => holdWolf(player, 3)),
  'hidden object': {
    modules: [hiddenObjectModule],
    standIns: [hiddenObjectStandIn, bundlesStandIn],
    scenes: searchScenes,
    given(player) {
      switchFor(player, { [segments.HIDDEN_OBJECT]: true });
      collectSet(player);
    },
    opens: ({ session }) => playMiniGame(session),
    things({ session, screen }, server) {
      const { items, found } = server.change((player) => stateOf(player).round);
      const { touches } = session.get(Game);
      const wanted = new Set(items.filter((id) => !found.includes(id)).slice(0, 6));
      const shown = screen.game.screen.all(SceneNode).filter(({ id }) => wanted.has(id.replace('item_', '')));
      return shown.map((thing) => ({
        name: thing.id,
        async tap() {
          const point = thing.toScreen({ x: thing.width / 2, y: thing.height / 2 });
          touches.down(1, point, 0);
          touches.up(1, point, 60);
        },
      }));
    },
    isOver: (player) => stateOf(player).found.length > 0,
    wins: (player) => range(151).map((seconds) => coins(20 * usualBet(player) + seconds * Math.round(usualBet(player) / 10))),
  },
  'go for it': {
    modules: [go4It],
    standIns: [goForItStandIn, bundlesStandIn],
    scenes: goForItScenes,
    given: () => {},
    opens: asks(GoForIt.open, undefined),
    isOver: (player) => gameOf(player).isOver,
    wins: (player) => [
      Object.entries(collectionOf(player).counts).flatMap(([set, count]) => range(count).flatMap(() => bundleOf(player, bundleId(set))!)),
    ],
  },
  gacha: {
    modules: [gachaGameModule],
    standIns: [gachaGameStandIn, paymentPageStandIn],
    scenes: gachaScenes,
    given: holdGachaGame,
    isOver: (player) => capsulesOf(player).held.length === 0,
    wins: (player) => capsulesOf(player).held.map(({ prizes: capsules, opened }) => opened.map((one) => capsules[one]!)),
  },
  'lucky spin': {
    modules: [luckySpinModule],
    standIns: [luckySpinStandIn],
    given: (player) => holdSpins(player, 'MGAP', 2),
    opens: (_, server) => server.raise(LoggedIn, undefined),
    isOver: (player) => spinsOf(player).games.length === 0,
    wins: (player) =>
      spinsOf(player).games.flatMap(({ wins, amount }) =>
        prizes.flatMap(({ multiplier }) => [1, 2].map((times) => coins(sum(wins) + times * Math.round(amount * multiplier)))),
      ),
  },
  drinks: drinks(false),
  'drinks that all win': drinks(true),
  'mystery gift': {
    modules: [mysteryGiftModule],
    standIns: [mysteryGiftStandIn, userBonusStandIn],
    scenes: giftBoxScenes,
    given: (player) => holdMysteryGift(player),
    async opens(page, server) {
      const [gift] = server.change((player) => heldBonuses(player, 'MYSTERY_GIFT'));
      if (gift) await asks(MysteryGift.playBonus, { bonusId: gift.bonusId })(page);
    },
    isOver: (player) => heldBonuses(player, 'MYSTERY_GIFT').length === 0,
    wins: (player) =>
      heldBonuses(player, 'MYSTERY_GIFT').flatMap((gift) => {
        const boxes = optionsIn(player, gift) as BoxOption[];
        return boxes.map((box) => coins(winOf(boxes, box)));
      }),
  },
};

afterEach(() => void vi.restoreAllMocks());

// --- the player ---------------------------------------------------------------------------------------------------

/** Views move by frames, and the rest happens as soon as it can. */
async function moveOn({ screen, settle }: Page): Promise<void> {
  screen.game.frame(200);
  await settle();
}

const mostPages = 200;
const patienceMs = 20_000;

test.each(Object.entries(games))('%s', async (name, game) => {
  vi.spyOn(console, 'warn').mockReturnValue(); // there are no pictures, and no paths for balls
  const errors = vi.spyOn(console, 'error');
  const random = new Random(seed);
  const log: string[] = [];
  onTestFailed(() => console.log(`${name} with SEED=${seed}:\n${log.join('\n')}`));
  const server = new GameServer(currencyStandIn, ...game.standIns);
  const start = server.change((player) => (game.given(player), { coins: player.coins, gems: amountOf(player, SkuId.GEMS) }));
  const look = () =>
    server.change((player) => ({
      isOver: game.isOver(player),
      wins: game.wins(player),
      gain: { coins: player.coins - start.coins, gems: amountOf(player, SkuId.GEMS) - start.gems },
      all: JSON.stringify([...player.kept]),
    }));

  let now = look();
  let wins: ReturnType<MiniGame['wins']> = [[]];
  const see = () => {
    now = look();
    if (now.wins.length > 0) ({ wins } = now);
    return now;
  };
  let page!: Page;
  const shown = () => page.session.get(wallet).shown - start.coins;
  for (let pages = 0; !see().isOver; pages++) {
    expect(pages).toBeLessThan(mostPages);
    page = await startGame(game.modules, server, game.scenes);
    const opened = (async () => game.opens?.(page, server))().catch(() => {}); // the page is closed in the middle of it
    /** What leads on; where nothing does, an offer has to be closed first. */
    const choices = async (): Promise<readonly Button[]> => {
      const end = performance.now() + patienceMs;
      for (let turns = 0; performance.now() < end; turns++, await moveOn(page)) {
        const buttons = page.buttons().filter(({ name }) => !costs.test(name));
        const useful = [...buttons.filter(({ name }) => !leaves.test(name)), ...((!now.isOver && game.things?.(page, server)) || [])];
        if (useful.length > 0) return useful;
        if (buttons.length > 0 && turns > 10) return buttons;
        if (see().isOver && shown() === now.gain.coins) break;
      }
      return see().isOver ? [] : expect.fail('The game is not over, and nothing can be tapped.');
    };
    /** A step is over when the server knows of it, and the game when nothing is left to tap. */
    for (let before = see(); before.all === now.all || now.isOver;) {
      const choice = random.pick(await choices());
      if (!choice) break;
      log.push(`${pages}: ${choice.name}`);
      before = see();
      await choice.tap();
      await moveOn(page);
      see();
    }
    page.session.end();
    await opened;
  }
  expect(wins.map(worthOf)).toContainEqual(now.gain);
  expect({ shown: shown(), errors: errors.mock.calls.map(String) }).toEqual({ shown: now.gain.coins, errors: [] });
});
