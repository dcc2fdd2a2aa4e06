/** The server's side: who gets a game, what lies under each tap, and what is paid. */

import { clamp, range, sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { economy } from '../../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type RoundKind, type TapReward, tilesOfSphere } from './model.ts';
import { TapsGameServer } from './server.ts';

const seconds = 12;
/** More no hand can do; what is said beyond does not count. */
const tapsInSecond = 12;
const levelsBetweenGames = 5;

interface Round {
  readonly rewards: readonly TapReward[];
  readonly jackpot: number;
  /** Until it is over. */
  taps?: number;
}
interface Game {
  readonly guid: string;
  readonly rounds: Partial<Record<RoundKind, Round>>;
  isOnUs: boolean;
  isPurchased: boolean;
  /** Both rounds are longer, and begin with a broken tile on each sphere. */
  isPromo?: boolean;
}
export const tapGamesOf = keeps('tapGames', () => ({ count: 0, highScore: 0, game: undefined as Game | undefined }));

/** A game that is over is kept for those who ask for its end once more. */
export function waitingTapGame(player: Player): Game | undefined {
  const { game } = tapGamesOf(player);
  return game?.rounds.PREMIUM?.taps === undefined ? game : undefined;
}

/** Gives the player a game, unless one waits already. */
export function giveTapGame(player: Player): void {
  const games = tapGamesOf(player);
  if (waitingTapGame(player)) return;
  games.game = {
    guid: `taps-${player.id}-${++games.count}`,
    rounds: {},
    isOnUs: games.count === 1,
    isPurchased: false,
    isPromo: games.count % 3 === 0,
  };
}
hears(LevelledUp, (player, { level }) => {
  if (level % levelsBetweenGames === 0 && isOn(player, 'tapping-game.ferrowyn')) giveTapGame(player);
});

operators({ on: ['ferrowynExtraBenefitsIndication'] });

/** Coins of a tap; the second round gives ten times as much. */
const coinsOf = ({ level }: Player, kind: RoundKind) => Math.round(economy.timedBonus.coins(level) / 100) * (kind === 'PREMIUM' ? 10 : 1);
const jackpotOf = (player: Player, kind: RoundKind) => coinsOf(player, kind) * 250;
const spheres: Record<RoundKind, readonly Item[]> = {
  FREEMIUM: [item(SkuId.GEMS, 5), item(SkuId.PIPVAULT, { durationSec: 1800 }), item(SkuId.GEMS, 10)],
  PREMIUM: [
    item(SkuId.GEMS, 40),
    item(SkuId.PIPVAULT, { durationSec: 7200 }),
    item(SkuId.MEGA_BONANZA, { durationSec: 3600, multiplier: 2 }),
  ],
};
const spheresIn = (kind: RoundKind, ids = [0, 1, 2]) => ids.map((sphereId) => ({ sphereId, sku: spheres[kind][sphereId]! }));

function dealt(player: Player, kind: RoundKind, random = new Random()): Round {
  const kinds = [
    ['COINS', 62],
    ['GEMS', 4],
    ['TILE', 20],
    ['NOTHING', 14],
  ] as const;
  const rewards = Array.from({ length: seconds * 2 * tapsInSecond }, (): TapReward => {
    const type = random.weighted(kinds);
    const amount = type === 'COINS' ? coinsOf(player, kind) * random.nextInRange(1, 4) : Number(type === 'GEMS');
    return { type, amount, sphereId: type === 'TILE' ? random.next(3) : 0 };
  });
  const jackpot = jackpotOf(player, kind);
  // One round in eight hides the jackpot, and the second one in three.
  if (random.chance(kind === 'PREMIUM' ? 1 / 3 : 1 / 8))
    rewards[random.nextInRange(40, 110)] = { type: 'JACKPOT', amount: jackpot, sphereId: 0 };
  return { rewards, jackpot };
}

function gameOf(player: Player, guid: string): Game {
  const { game } = tapGamesOf(player);
  return game?.guid === guid ? game : refuse(404, `There is no game ${guid}.`);
}
const needsPurchase = ({ isOnUs, isPurchased }: Game) => !isOnUs && !isPurchased;

const [promoSeconds, innerCircleSeconds] = [3, 3];
const mostTaps = (player: Player, { isPromo }: Game) =>
  tapsInSecond * (seconds + (isPromo ? promoSeconds : 0) + (isOn(player, 'innerCircle') ? innerCircleSeconds : 0));
const promoTiles = ({ isPromo }: Game) => Number(isPromo ?? false);
const brokenIn = (game: Game, rewards: readonly TapReward[]) =>
  [0, 1, 2].map((id) => promoTiles(game) + rewards.filter(({ type, sphereId }) => type === 'TILE' && sphereId === id).length);
const tilesOf = (counts: readonly number[]) => Object.fromEntries(counts.map((count, id) => [id, range(Math.min(count, tilesOfSphere))]));

function playModel(player: Player, game: Game, kind: RoundKind, { rewards, jackpot }: Round) {
  const isPromo = game.isPromo ?? false;
  return {
    rewards,
    gameTime: seconds,
    sphereModel: spheresIn(kind),
    initTiles: tilesOf(brokenIn(game, [])),
    withVibration: true,
    extraTime: innerCircleSeconds,
    jackpotValue: jackpot,
    isPromo,
    promoExtraTime: isPromo ? promoSeconds : 0,
    highScore: tapGamesOf(player).highScore,
  };
}

/** All gems together, since the player reads one sum. */
function wonIn(game: Game, kind: RoundKind, { rewards, taps = 0 }: Round) {
  const won = rewards.slice(0, taps);
  const amountOf = (type: TapReward['type']) => sum(won.map((reward) => (reward.type === type ? reward.amount : 0)));
  const open = spheresIn(
    kind,
    brokenIn(game, won).flatMap((count, id) => (count >= tilesOfSphere ? id : [])),
  );
  const gemsInSpheres = sum(open.map(({ sku }) => (sku.skuId === SkuId.GEMS ? sku.skuData.amount! : 0)));
  return { coins: amountOf('COINS'), gems: amountOf('GEMS') + gemsInSpheres, jackpot: amountOf('JACKPOT'), open };
}
/** Nobody goes away with less. */
const leastOf = (player: Player, kind: RoundKind) => coinsOf(player, kind) * 20;

function finishModel(player: Player, game: Game, kind: RoundKind) {
  const round = game.rounds[kind]!;
  const { coins, gems, jackpot, open } = wonIn(game, kind, round);
  const least = leastOf(player, kind);
  return {
    totalCoinsWinValue: Math.max(coins, least),
    totalGemsWinValue: gems,
    totalJackpotWinValue: jackpot,
    sphereModel: open,
    premiumRoundInfoModel: {
      totalJackpotWinValue: jackpotOf(player, 'PREMIUM'),
      sphereModel: spheresIn('PREMIUM'),
      extraTime: innerCircleSeconds,
      finalTiles: tilesOf(brokenIn(game, round.rewards.slice(0, round.taps))),
      coinsUpTo: coinsOf(player, 'PREMIUM') * 3 * seconds * tapsInSecond,
      gemsUpTo: 60,
      isPromo: game.isPromo ?? false,
      promoExtraTime: game.isPromo ? promoSeconds : 0,
      promoTilesCount: 3 * promoTiles(game),
      onlyPromoTiles: tilesOf(brokenIn(game, [])),
      beforePromoTiles: {},
    },
    isPremiumRoundOnUs: game.isOnUs,
    finalPopupType: coins < least ? 'MIN_CAP' : round.taps === mostTaps(player, game) ? 'MAX_CAP' : 'NORMAL',
  } as const;
}

export const tapsGameStandIn = standIn(TapsGameServer, {
  current(player) {
    const game = waitingTapGame(player);
    if (!game) return { guid: '', roundType: 'NONE' };
    const { FREEMIUM: first, PREMIUM: second } = game.rounds;
    if (second) return { guid: game.guid, roundType: 'PLAY_PREMIUM' };
    if (first?.taps === undefined) return { guid: game.guid, roundType: 'PLAY_FREEMIUM' };
    const transitionData = { roundRewards: playModel(player, game, 'FREEMIUM', first), finish: finishModel(player, game, 'FREEMIUM') };
    return { guid: game.guid, roundType: 'TRANSITION', transitionData };
  },
  start(player, { guid, round: kind }) {
    const game = gameOf(player, guid);
    if (kind === 'PREMIUM' && (game.rounds.FREEMIUM?.taps === undefined || needsPurchase(game)))
      refuse(409, 'The second round is not open.');
    return playModel(player, game, kind, (game.rounds[kind] ??= dealt(player, kind)));
  },
  finish(player, { guid, round: kind, taps }) {
    const games = tapGamesOf(player);
    const game = gameOf(player, guid);
    const round = game.rounds[kind] ?? refuse(409, 'That round has not begun.');
    if (round.taps === undefined) {
      round.taps = clamp(mostTaps(player, game), 0, taps);
      const { totalCoinsWinValue, totalGemsWinValue, totalJackpotWinValue, sphereModel } = finishModel(player, game, kind);
      grant(player, [
        item(SkuId.COINS, totalCoinsWinValue + totalJackpotWinValue),
        item(SkuId.GEMS, totalGemsWinValue),
        ...sphereModel.flatMap(({ sku }) => (sku.skuId === SkuId.GEMS ? [] : sku)),
      ]);
      games.highScore = Math.max(games.highScore, round.taps);
    }
    return finishModel(player, game, kind);
  },
  isPurchased: (player, { guid }) => ({ isPurchased: gameOf(player, guid).isPurchased }),
  reject(player, { guid }) {
    const games = tapGamesOf(player);
    // The golden drum may have been paid for on another device meanwhile.
    const isPaidFor = games.game?.isPurchased && !games.game.rounds.PREMIUM;
    if (games.game?.guid === guid && !isPaidFor) games.game = undefined;
    return {};
  },
});

sells(
  'FERROWYN_2_PREMIUM',
  (player) => {
    const { game } = tapGamesOf(player);
    const isOpen = game?.rounds.FREEMIUM?.taps !== undefined && !game.rounds.PREMIUM && needsPurchase(game);
    return isOpen ? [{ cost: 4.99, items: [item(SkuId.GEMS, 20), item(SkuId.PIPVAULT, { durationSec: 3600 })] }] : [];
  },
  {
    isTheirs: (player) => tapGamesOf(player).game?.isPurchased ?? false,
    bought(player) {
      giveTapGame(player); // the payment may have taken until the player had given up the game
      tapGamesOf(player).game!.isPurchased = true;
    },
  },
);
