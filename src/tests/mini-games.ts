/** All mini games: how a player comes by each of them, when it is over, and what it may have brought by then. */

import { chipsModule } from '../bonus/chips/module.ts';
import { chipsStandIn, collectChips } from '../bonus/chips/stand-in.ts';
import { oneClickMiniGameModule } from '../bonus/one-click/module.ts';
import { heldMiniGames, holdMiniGame, miniGamesStandIn } from '../bonus/one-click/stand-in.ts';
import { Game } from '../engine/game/game.ts';
import { SceneNode } from '../engine/nodes/node.ts';
import { timeChallengesStandIn } from '../features/events/time-challenges/stand-in.ts';
import { recovery } from '../features/shared/recovery/module.ts';
import { recoveryStandIn, unfinishedOf } from '../features/shared/recovery/stand-in.ts';
import type { GameServer } from '../framework/testkit.ts';
import { middleOf } from '../framework/views/nodes.ts';
import { Machines } from '../machine/api.ts';
import baccaratScenes from '../minigames/casino/baccarat/baccarat.scene.ts';
import { baccaratStandIn } from '../minigames/casino/baccarat/stand-in.ts';
import { hasWonTable, tableAt, winTable } from '../minigames/casino/casino.stand-in.ts';
import chooseScene from '../minigames/casino/choose-game/choose-game.scene.ts';
import giftScenes from '../minigames/casino/gifts/gifts.scene.ts';
import { chosenFreeSpins, giveFarewell } from '../minigames/casino/gifts/gifts.stand-in.ts';
import * as casinoModules from '../minigames/casino/module.ts';
import rouletteScenes from '../minigames/casino/roulette/roulette.scene.ts';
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
import { elevatorStandIn, giveExtraPick, ridesOf } from '../minigames/elevator/stand-in.ts';
import gachaScenes from '../minigames/gacha/gacha.scene.ts';
import { gachaGameModule } from '../minigames/gacha/module.ts';
import { capsulesOf, gachaGameStandIn } from '../minigames/gacha/stand-in.ts';
import { GoForIt } from '../minigames/go-for-it/api.ts';
import goForItScenes from '../minigames/go-for-it/go4it.scene.ts';
import { go4It } from '../minigames/go-for-it/module.ts';
import { bundleId, collectionOf, gameOf, goForItStandIn } from '../minigames/go-for-it/stand-in.ts';
import { heroGames } from '../minigames/hero-games/module.ts';
import { beginHeroGame, heroGamesStandIn } from '../minigames/hero-games/stand-in.ts';
import heroesScenes from '../minigames/heroes/heroes.scene.ts';
import { heroesMiniGamesModule } from '../minigames/heroes/module.ts';
import { heroGameTypes } from '../minigames/heroes/server.ts';
import { spinsBetweenGames } from '../minigames/heroes/stand-in.ts';
import { playMiniGame } from '../minigames/hidden-object/game.ts';
import { hiddenObjectModule } from '../minigames/hidden-object/module.ts';
import searchScenes from '../minigames/hidden-object/round.scene.ts';
import { hiddenObjectStandIn, isComplete, stateOf } from '../minigames/hidden-object/stand-in.ts';
import { luckySpinModule } from '../minigames/lucky-spin/module.ts';
import { luckySpinStandIn, prizes as spinPrizes, spinsOf } from '../minigames/lucky-spin/stand-in.ts';
import { MysteryGift } from '../minigames/mystery-gift/api.ts';
import giftBoxScenes from '../minigames/mystery-gift/gift.scene.ts';
import { winOf } from '../minigames/mystery-gift/model.ts';
import { mysteryGiftModule } from '../minigames/mystery-gift/module.ts';
import type { BoxOption } from '../minigames/mystery-gift/server.ts';
import { mysteryGiftStandIn, optionsIn } from '../minigames/mystery-gift/stand-in.ts';
import pachinkoScenes from '../minigames/pachinko/game.scene.ts';
import { pachinko } from '../minigames/pachinko/module.ts';
import pachinkoPopups from '../minigames/pachinko/popups.scene.ts';
import { pachinkoOf, pachinkoStandIn } from '../minigames/pachinko/stand-in.ts';
import { PuzzleCardGame } from '../minigames/puzzle-cards/api.ts';
import { puzzleCardGame } from '../minigames/puzzle-cards/module.ts';
import puzzleScenes from '../minigames/puzzle-cards/puzzles.scene.ts';
import { puzzles } from '../minigames/puzzle-cards/puzzles.ts';
import { puzzleCardsStandIn, puzzlesOf } from '../minigames/puzzle-cards/stand-in.ts';
import { answer, type BusRequest } from '../runtime/bus.ts';
import { range, sum } from '../runtime/numbers.ts';
import { Random } from '../runtime/random.ts';
import { segments } from '../runtime/server/flags.ts';
import { SkuId } from '../runtime/server/kinds.ts';
import { usualBet } from '../stand-in/economy.ts';
import { LevelledUp, LoggedIn, raise, Spun } from '../stand-in/events.ts';
import { switchFor } from '../stand-in/flags.ts';
import { bundleOf, grant, type Item, item } from '../stand-in/inventory.ts';
import type { Player } from '../stand-in/player.ts';
import { bundlesStandIn } from '../store/bundles/stand-in.ts';
// oxlint-disable-next-line import/no-unassigned-import -- the settings of the offers after pachinko
import '../store/offer-box/stand-in.ts';
import { paymentPageStandIn } from '../store/pages/stand-in.ts';
import { heldBonuses, userBonusStandIn } from '../store/user-bonuses/stand-in.ts';
import { asks, type Page, type PlayableGame } from './random-play.ts';

interface MiniGame extends PlayableGame {
  /** One of these it will have brought by its end. When it is over, the server may no longer know. */
  readonly prizes: (player: Player) => readonly (readonly Item[])[];
}

const coins = (amount: number) => [item(SkuId.COINS, amount)];

const spin = (player: Player, machine: number): void => raise(player, Spun, { machine, kind: 'spin', bet: 2 * usualBet(player), win: 0 });

/** The same for a game that brings back by itself whoever has begun it. */
const asksOnce =
  <A, R>(method: BusRequest<A, R>, args: A) =>
  async (page: Page, server: GameServer) => {
    if (server.change((player) => unfinishedOf(player).recoverableTypes.length) === 0) await asks(method, args)(page);
  };

function inCasino(machine: number, won: (player: Player) => unknown): MiniGame {
  const open = { machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 };
  return {
    modules: [chipsModule, oneClickMiniGameModule, ...Object.values(casinoModules)],
    standIns: [chipsStandIn, miniGamesStandIn, casinoStandIn, baccaratStandIn],
    scenes: [...rouletteScenes, ...sicBoScenes, ...baccaratScenes, ...giftScenes, chooseScene],
    won,
    opens({ session, leaveLobby }) {
      answer({ current: Machines.current } as typeof Machines, { current: async () => open })(session);
      leaveLobby();
    },
    isOver: (player) => !tableAt(player, machine) && heldMiniGames(player).length === 0,
    /** After the table there may be a wheel, which tells the win of both. */
    prizes(player) {
      const [table, [gift]] = [tableAt(player, machine), heldMiniGames(player)];
      if (table) return [coins(table.accumulatedWin)];
      return gift?.type.endsWith('wheel') ? gift.wedges.map(({ rewards: [reward] }) => coins(reward!.info.skuValue)) : [];
    },
  };
}

const board = (boardId: number, isDeluxe = false): MiniGame => ({
  modules: [recovery, pachinko],
  standIns: [recoveryStandIn, userBonusStandIn, paymentPageStandIn, pachinkoStandIn],
  scenes: [...pachinkoScenes, ...pachinkoPopups],
  won: (player) => grant(player, [item(SkuId.PACHINKO, { boardId, isDeluxe })]),
  isOver: (player) => pachinkoOf(player).games.length === 0,
  prizes: (player) => pachinkoOf(player).games.map((game) => [...coins(game.coins), item(SkuId.GEMS, game.gems)]),
});

const puzzle = ({ heroId, gameType }: (typeof puzzles)[number]): MiniGame => ({
  modules: [recovery, heroGames, puzzleCardGame],
  standIns: [recoveryStandIn, puzzleCardsStandIn, heroGamesStandIn, paymentPageStandIn],
  scenes: puzzleScenes,
  won: (player) => beginHeroGame(player, heroId),
  opens: asksOnce(PuzzleCardGame.tryRestore, { gameType, gameId: '' }),
  isOver: (player) => puzzlesOf(player).held.length === 0,
  prizes: (player) => puzzlesOf(player).held.map((game) => game.opened.map(({ itemId }) => game.prizes[itemId]!)),
});

const heldDrinks = (player: Player) => [...heldBonuses(player, 'DRINKS_ON_US'), ...heldBonuses(player, 'DRINKS_ON_US_WIN_ALL')];
const drinks = (isWinAll: boolean): MiniGame => ({
  modules: [drinksOnUsModule],
  standIns: [userBonusStandIn],
  scenes: drinksScenes,
  won: (player) => holdDrinks(player, { isWinAll }),
  isOver: (player) => heldDrinks(player).length === 0,
  prizes: (player) => heldDrinks(player).map(({ items }) => items),
});

export const miniGames: Readonly<Record<string, MiniGame>> = {
  roulette: inCasino(491, (player) => grant(player, [item(SkuId.ROULETTE)])),
  'sic bo': inCasino(491, (player) => grant(player, [item(SkuId.SIC_BO)])),
  baccarat: inCasino(491, (player) => {
    collectChips(player, 491, { amount: 6, bet: 1000 });
    winTable(player, 491);
  }),
  'the casino of a machine': inCasino(461, (player) => {
    while (!hasWonTable(player, 461)) spin(player, 461);
  }),
  'the wheel for those who have won nothing': inCasino(461, (player) =>
    giveFarewell(player, { machine: 461, win: 0, chipsValue: 1000 }, new Random(1)),
  ),
  'free spins to choose': inCasino(491, (player) => holdMiniGame(player, chosenFreeSpins(491))),

  pachinko: board(1),
  'hot pachinko': board(2),
  'deluxe pachinko': board(2, true),

  elevator: {
    modules: [recovery, heroGames, elevatorModule],
    standIns: [recoveryStandIn, elevatorStandIn, heroGamesStandIn, paymentPageStandIn, timeChallengesStandIn],
    scenes: [...rideScenes, ...elevatorPopups],
    won(player) {
      range(9).forEach(() => giveExtraPick(player)); // so that no bomb ends the ride
      beginHeroGame(player, castleRide.heroId);
    },
    opens: asksOnce(Elevator.start, { ...castleRide, activationSource: 'REWARD' }),
    isOver: (player) => ridesOf(player).held.length === 0,
    prizes: (player) => ridesOf(player).held.map(({ rewards }) => rewards),
  },

  ...Object.fromEntries(puzzles.map((one) => [`puzzle ${one.skinType}`, puzzle(one)])),

  'lion and wolf': {
    modules: [heroesMiniGamesModule],
    standIns: [miniGamesStandIn],
    scenes: heroesScenes,
    won: (player) => range(2 * spinsBetweenGames).forEach(() => spin(player, 664)),
    isOver: (player) => heldMiniGames(player).length === 0,
    /** The wolf has cards only. */
    prizes: (player) =>
      heldMiniGames(player, heroGameTypes.LION).flatMap(({ wedges }) =>
        wedges.map(({ rewards }) => rewards.map(({ info: { skuId, skuValue } }) => item(skuId, skuValue))),
      ),
  },

  'hidden object': {
    modules: [hiddenObjectModule],
    standIns: [hiddenObjectStandIn, bundlesStandIn],
    scenes: searchScenes,
    won(player) {
      switchFor(player, { [segments.HIDDEN_OBJECT]: true });
      while (!isComplete(stateOf(player).round)) spin(player, 664);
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
          const point = middleOf(thing);
          touches.down(1, point, 0);
          touches.up(1, point, 60);
        },
      }));
    },
    isOver: (player) => stateOf(player).found.length > 0,
    prizes(player) {
      const bet = usualBet(player);
      return range(151).map((secondsLeft) => coins(20 * bet + secondsLeft * Math.round(bet / 10)));
    },
  },

  'go for it': {
    modules: [go4It],
    standIns: [goForItStandIn, bundlesStandIn],
    scenes: goForItScenes,
    won: () => {}, // new cards each day
    opens: asks(GoForIt.open, undefined),
    isOver: (player) => gameOf(player).isOver,
    prizes: (player) => [
      Object.entries(collectionOf(player).counts).flatMap(([set, count]) => range(count).flatMap(() => bundleOf(player, bundleId(set))!)),
    ],
  },

  gacha: {
    modules: [gachaGameModule],
    standIns: [gachaGameStandIn, paymentPageStandIn],
    scenes: gachaScenes,
    won: (player) => raise(player, LevelledUp, { level: 10 }),
    isOver: (player) => capsulesOf(player).held.length === 0,
    prizes: (player) => capsulesOf(player).held.map((game) => game.opened.map((capsule) => game.prizes[capsule]!)),
  },

  'lucky spin': {
    modules: [luckySpinModule],
    standIns: [luckySpinStandIn],
    won: (player) => grant(player, [item(SkuId.MGAP_PAID, 2)]),
    opens: (_, server) => server.raise(LoggedIn, undefined),
    isOver: (player) => spinsOf(player).games.length === 0,
    prizes: (player) =>
      spinsOf(player).games.flatMap(({ wins, amount }) =>
        spinPrizes.flatMap(({ multiplier }) => [1, 2].map((times) => coins(sum(wins) + times * Math.round(amount * multiplier)))),
      ),
  },

  drinks: drinks(false),
  'drinks that all win': drinks(true),

  'mystery gift': {
    modules: [mysteryGiftModule],
    standIns: [mysteryGiftStandIn, userBonusStandIn],
    scenes: giftBoxScenes,
    won: (player) => raise(player, LevelledUp, { level: 9 }),
    async opens(page, server) {
      const [gift] = server.change((player) => heldBonuses(player, 'MYSTERY_GIFT'));
      if (gift) await asks(MysteryGift.playBonus, { bonusId: gift.bonusId })(page);
    },
    isOver: (player) => heldBonuses(player, 'MYSTERY_GIFT').length === 0,
    prizes: (player) =>
      heldBonuses(player, 'MYSTERY_GIFT').flatMap((gift) => {
        const boxes = optionsIn(player, gift) as BoxOption[];
        return boxes.map((box) => coins(winOf(boxes, box)));
      }),
  },
};
