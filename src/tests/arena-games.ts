/** All arena games: how a player comes to each of them, and when a board has paid. */

import { vi } from 'vitest';
import { BonusGameServer } from '../bonus/api.ts';
import { heldBonusGames } from '../bonus/games.stand-in.ts';
import { bonusGameStandIn } from '../bonus/stand-in.ts';
import { Tumblefold } from '../features/arena-games/battleship/api.ts';
import pondScenes from '../features/arena-games/battleship/arena.scene.ts';
import { battleship } from '../features/arena-games/battleship/module.ts';
import { battleshipRules, battleshipStandIn } from '../features/arena-games/battleship/stand-in.ts';
import { Blast } from '../features/arena-games/blast/api.ts';
import iceScenes from '../features/arena-games/blast/arena.scene.ts';
import { blast } from '../features/arena-games/blast/module.ts';
import { blastRules } from '../features/arena-games/blast/stand-in.ts';
import { BoardGameServer } from '../features/arena-games/board-games/server.ts';
import { boardGamesStandIn } from '../features/arena-games/board-games/stand-in.ts';
import { GlimCity } from '../features/arena-games/city/api.ts';
import cityScenes from '../features/arena-games/city/city.scene.ts';
import { glimCity } from '../features/arena-games/city/module.ts';
import { GlimCityServer } from '../features/arena-games/city/server.ts';
import { cityOf, glimCityStandIn } from '../features/arena-games/city/stand-in.ts';
import { ClawMachine } from '../features/arena-games/claw-machine/api.ts';
import clawScenes from '../features/arena-games/claw-machine/claw.scene.ts';
import { clawMachine } from '../features/arena-games/claw-machine/module.ts';
import { clawRules, clawStandIn } from '../features/arena-games/claw-machine/stand-in.ts';
import { DiggingDog } from '../features/arena-games/digging/api.ts';
import gardenScenes from '../features/arena-games/digging/arena.scene.ts';
import { diggingDog } from '../features/arena-games/digging/module.ts';
import { diggingRules, diggingStandIn } from '../features/arena-games/digging/stand-in.ts';
import { DoorsGame } from '../features/arena-games/doors/api.ts';
import trainScenes from '../features/arena-games/doors/doors.scene.ts';
import { doorsGame } from '../features/arena-games/doors/module.ts';
import { doorsRules } from '../features/arena-games/doors/stand-in.ts';
import fairScenes from '../features/arena-games/hit-game/hit-game.scene.ts';
import { hitGame } from '../features/arena-games/hit-game/module.ts';
import { holdHitGame } from '../features/arena-games/hit-game/stand-in.ts';
import { FeatureGameServer } from '../features/arena-games/kit/server.ts';
import { arenaGamesStandIn, type StandInArena } from '../features/arena-games/kit/stand-in.ts';
import { openArena as openLava } from '../features/arena-games/lava/arena.ts';
import lavaScenes from '../features/arena-games/lava/lava.scene.ts';
import { LavaServer } from '../features/arena-games/lava/server.ts';
import { joinsRace, lavaRaceOf, lavaStandIn } from '../features/arena-games/lava/stand-in.ts';
import { MapCraze } from '../features/arena-games/map-board/api.ts';
import desertScenes from '../features/arena-games/map-board/arena.scene.ts';
import { mapBoard } from '../features/arena-games/map-board/module.ts';
import { mapRules, mapStandIn } from '../features/arena-games/map-board/stand-in.ts';
import { openArena as openRink } from '../features/arena-games/roller-wins/arena.ts';
import { rollerWins } from '../features/arena-games/roller-wins/module.ts';
import rinkScenes from '../features/arena-games/roller-wins/rink.scene.ts';
import { RollerWinsServer } from '../features/arena-games/roller-wins/server.ts';
import { boardOf, rollerWinsStandIn } from '../features/arena-games/roller-wins/stand-in.ts';
import { SmashAhead } from '../features/arena-games/smash-ahead/api.ts';
import { smashAhead } from '../features/arena-games/smash-ahead/module.ts';
import { SmashAheadServer } from '../features/arena-games/smash-ahead/server.ts';
import smashScenes from '../features/arena-games/smash-ahead/smash.scene.ts';
import { buildWall, smashAheadStandIn, wallsOf } from '../features/arena-games/smash-ahead/stand-in.ts';
import { SnakesAndLadders } from '../features/arena-games/snakes-v2/api.ts';
import galaxyScenes from '../features/arena-games/snakes-v2/galaxy.scene.ts';
import { snakesV2 } from '../features/arena-games/snakes-v2/module.ts';
import { snakesV2Rules } from '../features/arena-games/snakes-v2/stand-in.ts';
import { openBoard } from '../features/arena-games/snakes/entrance.ts';
import { snakesAndLadders } from '../features/arena-games/snakes/module.ts';
import palaceScenes from '../features/arena-games/snakes/palace.scene.ts';
import { SnakesServer } from '../features/arena-games/snakes/server.ts';
import { snakesRules, snakesStandIn } from '../features/arena-games/snakes/stand-in.ts';
import { Towers } from '../features/arena-games/towers/api.ts';
import { towersModule } from '../features/arena-games/towers/module.ts';
import { towersRules, towersStandIn } from '../features/arena-games/towers/stand-in.ts';
import towersScenes from '../features/arena-games/towers/towers.scene.ts';
import { jackpotAndWheelModule } from '../features/in-machine/jackpots/wheel-game/module.ts';
import { jackpotAndWheelStandIn } from '../features/in-machine/jackpots/wheel-game/stand-in.ts';
import { Boosters } from '../features/shared/boosters/api.ts';
import { featureLifecycle } from '../features/shared/feature-lifecycle/module.ts';
import { lifecycleStandIn } from '../features/shared/feature-lifecycle/stand-in.ts';
import { skipTutorial } from '../framework/tutorial/progress.ts';
import { PickGameServer } from '../minigames/pick-games/server.ts';
import { pickGamesStandIn } from '../minigames/pick-games/stand-in.ts';
import { answer } from '../runtime/bus.ts';
import { range } from '../runtime/numbers.ts';
import { Random } from '../runtime/random.ts';
import { segments } from '../runtime/server/flags.ts';
import { SkuId } from '../runtime/server/kinds.ts';
import { usualBet } from '../stand-in/economy.ts';
import { switchFor } from '../stand-in/flags.ts';
import { grant, item } from '../stand-in/inventory.ts';
import { listMachines } from '../stand-in/machines.ts';
import { operatorsStandIn } from '../stand-in/operators.ts';
import { newPlayer, type Player } from '../stand-in/player.ts';
import { minutes } from '../stand-in/time.ts';
import { paymentPageStandIn } from '../store/pages/stand-in.ts';
import { asks, type Page, type PlayableGame } from './random-play.ts';

listMachines([{ id: 7, level: 1 }]);

export interface ArenaGame extends PlayableGame {
  readonly opens?: (page: Page) => unknown;
  readonly moves: RegExp;
  /** The request that plays a move. */
  readonly plays: string;
  /** The next move wins; of an event that ends. */
  readonly almostWon?: { readonly given: (player: Player) => unknown; readonly move?: RegExp };
}

/** Whoever plays often knows how. */
const explained =
  (tutorial: string, opens: (page: Page) => unknown, where: 'Local' | 'Remote' = 'Remote') =>
  async (page: Page) => {
    await skipTutorial(page.session, tutorial, where);
    return opens(page);
  };

/** One of those that take tokens, on the server that most of them share. */
const withTokens = <S extends object>(
  flag: string,
  { giveTokens, takeToken, stateOf }: StandInArena<S>,
  hasPaid: (state: S) => boolean,
) => ({
  won(player: Player) {
    switchFor(player, { [flag]: true });
    giveTokens(player, 60);
  },
  isOver: (player: Player) => hasPaid(stateOf(player)),
  plays: FeatureGameServer.play.path,
  /** Leaves the player one token for this board. */
  lastToken: (state: object) => (player: Player) => {
    Object.assign(stateOf(player), state);
    for (let hasMore = true; hasMore;) hasMore = takeToken(player);
    giveTokens(player, 1);
  },
});
const served = [arenaGamesStandIn, lifecycleStandIn, paymentPageStandIn, operatorsStandIn];

const pond = withTokens('Tumblefold', battleshipRules, ({ board }) => board > 0);
const garden = withTokens('DiggingDog', diggingRules, ({ board }) => board > 0);
const glacier = withTokens('BlastSeasonal', blastRules, ({ board }) => board > 0);
const desert = withTokens('MapCraze', mapRules, ({ board }) => board > 0);
const arcade = withTokens('SkuMachine', clawRules, ({ level }) => level > 0);
const meadow = withTokens('Towers', towersRules, ({ number }) => number > 1);

export const arenaGames: Readonly<Record<string, ArenaGame>> = {
  'hit game': {
    modules: [hitGame],
    standIns: [bonusGameStandIn],
    scenes: fairScenes,
    won(player) {
      switchFor(player, { HitGame: true });
      holdHitGame(player);
    },
    moves: /#hitBtn$/,
    plays: BonusGameServer.play.path,
    isOver: (player) => heldBonusGames(player).length === 0,
  },

  battleship: {
    ...pond,
    modules: [featureLifecycle, battleship],
    standIns: [...served, battleshipStandIn],
    scenes: pondScenes,
    opens: explained('tumblefold', asks(Tumblefold.openArena, undefined), 'Local'),
    moves: /#cell_\d+$/,
    stays: /sceneTumblefoldArena@/,
    almostWon: { given: pond.lastToken({ ships: [[0, 1], [12]], shot: [0, 12], multiplier: 20, charm: 21 }), move: /#cell_1$/ },
  },

  digging: {
    ...garden,
    modules: [featureLifecycle, diggingDog],
    standIns: [...served, diggingStandIn],
    scenes: gardenScenes,
    opens: explained('digging-dog', asks(DiggingDog.openArena, undefined)),
    moves: /#cell_\d+$/,
    stays: /sceneDiggingDogArena@/,
    almostWon: { given: garden.lastToken({ cells: range(20).map((i) => (i === 0 ? 10 : 1)), opened: [] }), move: /#cell_0$/ },
  },

  blast: {
    ...glacier,
    modules: [featureLifecycle, blast],
    standIns: served,
    scenes: iceScenes,
    opens: explained('blast', asks(Blast.openArena, undefined)),
    moves: /#cell_\d+$/,
    stays: /sceneBlastArena@/,
    almostWon: { given: glacier.lastToken({ cells: range(9).map(() => 'coins'), opened: range(8) }), move: /#cell_8$/ },
  },

  'map board': {
    ...desert,
    modules: [featureLifecycle, mapBoard],
    standIns: [...served, mapStandIn],
    scenes: desertScenes,
    opens: explained('map-craze', asks(MapCraze.open, undefined)),
    moves: /#playBtn$/,
    stays: /sceneMapCrazeArena@/,
    almostWon: {
      given(player) {
        desert.lastToken({ path: [5], hidden: [] })(player);
        vi.spyOn(Random.prototype, 'weighted').mockImplementation(([first]) => first![0]); // the camel goes straight on
      },
    },
  },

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
    isOver: (player) => doorsRules.stateOf(player).board > 0,
    almostWon: {
      given: (player) =>
        void Object.assign(doorsRules.stateOf(player), { board: 14, opened: { 1: 1, 2: 2, 3: 3, 4: 4, 5: 5, 6: 6, 7: 7 } }),
    },
  },

  'lava race': {
    modules: [],
    standIns: [lavaStandIn],
    scenes: lavaScenes,
    won(player) {
      switchFor(player, { Lava: true });
      joinsRace(player);
    },
    opens: explained('lava-arena', ({ session }) => openLava(session, false)),
    things(_, server) {
      const [status, bet] = server.change((player) => [lavaRaceOf(player).status, usualBet(player)]);
      const tenSpins = async () => range(10).forEach(() => server.spin({ bet: 2 * bet, win: 3 * bet }));
      return status === 'RACING' ? [{ name: 'ten spins', tap: tenSpins }] : [];
    },
    moves: /^ten spins$/,
    stays: /sceneJoin@/,
    plays: LavaServer.finishChallenge.path,
    isOver: (player) => lavaRaceOf(player).status === 'OPEN',
    almostWon: { given: (player) => void Object.assign(lavaRaceOf(player), { stone: 6, status: 'FINISHED' }), move: /#collectBtn$/ },
  },

  'roller board': {
    modules: [rollerWins],
    standIns: [rollerWinsStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: rinkScenes,
    won(player) {
      switchFor(player, { RollerWins: true });
      grant(player, [item(SkuId.ROLLER_WINS_GAME, 1)]);
    },
    opens: ({ session }) => openRink(session),
    moves: /#rollBtn$/,
    plays: RollerWinsServer.play.path,
    isOver: (player) => boardOf(player) === undefined,
    almostWon: { given: () => {} }, // each throw wins something
  },

  'claw machine': {
    ...arcade,
    modules: [featureLifecycle, clawMachine],
    standIns: [...served, clawStandIn],
    scenes: clawScenes,
    opens: explained('claw-machine', asks(ClawMachine.openArena, {})),
    moves: /#btn_play$/,
    stays: /SkuMachine\/Arena/,
    almostWon: { given: arcade.lastToken({}) }, // each grab wins something
  },

  city: {
    modules: [glimCity],
    standIns: [glimCityStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: cityScenes,
    won(player) {
      switchFor(player, { GlimCity: true });
      cityOf(player).energy = 9000; // enough for all that a player may do with it
    },
    opens: explained('glim-city-design', explained('glim-city-power', asks(GlimCity.openArena, undefined))),
    things(_, server) {
      const isWorking = server.change((player) => Object.values(cityOf(player).factories).some(({ fuelled, done }) => fuelled > done));
      return isWorking ? [{ name: 'half an hour', tap: async () => server.skip(minutes(31)) }] : [];
    },
    moves: /#(openBuildingBtn|buildBtn|confirmBtn|fastFuelBtn|rewardBtn)$|^half an hour$/,
    stays: /GlimCity\/Arena/,
    plays: GlimCityServer.upgradeFactory.path,
    isOver: (player) => player.coins > newPlayer().coins,
  },

  'smash-ahead': {
    modules: [smashAhead],
    standIns: [smashAheadStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: smashScenes,
    won(player) {
      switchFor(player, { SmashAhead: true });
      buildWall(player, false);
    },
    opens: asks(SmashAhead.openArena, undefined),
    things(_, server) {
      const isStopped = server.change((player) => wallsOf(player)[0]?.ogre === 'waits');
      const pay = (player: Player) => void grant(player, [item(SkuId.SMASH_AHEAD_GAME, { paysOgre: true })]);
      return isStopped ? [{ name: 'pay the ogre', tap: async () => server.change(pay) }] : [];
    },
    moves: /#stoneBtn$|^pay the ogre$/,
    plays: SmashAheadServer.play.path,
    isOver: (player) => wallsOf(player).length === 0,
    almostWon: { given: (player) => void Object.assign(wallsOf(player)[0]!, { picked: [0, 0, 0, 0, 0, 0] }), move: /never/ },
  },

  towers: {
    ...meadow,
    modules: [featureLifecycle, towersModule],
    standIns: [...served, towersStandIn],
    scenes: towersScenes,
    opens: explained('towers', asks(Towers.open, undefined)),
    moves: /#towerBtn$/,
    stays: /Towers\/Arena/,
    almostWon: {
      given: meadow.lastToken({ towers: range(12).map((i) => ({ state: i === 0 ? 'FREE' : 'CAPTURED', floors: i === 0 ? 0 : 1 })) }),
    },
  },

  'snakes and ladders': {
    modules: [snakesAndLadders],
    standIns: [boardGamesStandIn, snakesStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: palaceScenes,
    won(player) {
      switchFor(player, { [segments.SNAKES_AND_LADDERS]: true });
      snakesRules.giveDice(player, 80);
    },
    opens({ session }) {
      answer(Boosters, { getActiveBoosters: () => ({}) })(session);
      return openBoard(session);
    },
    moves: /#moveBtn$/,
    stays: /sceneBoard@|ProgressionMap/,
    plays: SnakesServer.roll.path,
    isOver: (player) => snakesRules.stateOf(player).board > 0,
    almostWon: { given: (player) => void Object.assign(snakesRules.stateOf(player), { position: 28 }) },
  },

  'snakes and ladders in a galaxy': {
    modules: [snakesV2],
    standIns: [boardGamesStandIn, paymentPageStandIn, operatorsStandIn],
    scenes: galaxyScenes,
    won(player) {
      switchFor(player, { SnakesV2: true });
      snakesV2Rules.giveDice(player, 60);
    },
    opens: asks(SnakesAndLadders.openArena, undefined),
    moves: /#rollBtn$/,
    stays: /sceneSnlV2Arena@/,
    plays: BoardGameServer.play.path,
    isOver: (player) => snakesV2Rules.stateOf(player).board > 0,
    almostWon: { given: (player) => void Object.assign(snakesV2Rules.stateOf(player), { position: 28 }) },
  },
};
