/** What the capsules hold. */

import { sellsExtraPicks } from '../../features/progression/quest-gacha/stand-in.ts';
import { rangeWithout } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { hears, LevelledUp } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { coinsWorthBets, grant, item, type Item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../stand-in/stand-in.ts';
import { GachaGameServer, type GachaGameState, GachaGameWon } from './server.ts';

const chance = new Random();
/**
 * Together they make five, as many as there are prizes, so a player who buys every pick can open
 * all capsules.
 */
const [freePicks, picksForSale] = [2, 3];

/**
 * A capsule's id is its index in prizes, and opened holds such indexes. The prizes are shuffled
 * once, when the game is made, so what a capsule holds is settled before it is picked.
 */
interface Game {
  readonly gameId: string;
  readonly prizes: readonly Item[];
  /** In the order in which they were opened. */
  readonly opened: number[];
  picksLeft: number;
  /**
   * Goes down when a purchase is confirmed, not when it is paid.
   */
  purchasesLeft: number;
  /**
   * Set by the shop's give and cleared by confirmPurchase, which turns it into one more pick.
   */
  isPickPaid: boolean;
}
/**
 * The count only grows, even when games are collected, so a game id is not used twice for a
 * player.
 */
export const capsulesOf = keeps('gacha', () => ({ count: 0, held: [] as Game[] }));
const find = (player: Player, gameId: string) =>
  capsulesOf(player).held.find((game) => game.gameId === gameId) ?? refuse(404, `There is no gacha game ${gameId}.`);

/** Stories say which capsules are open already. */
export function holdGachaGame(player: Player, opened: number[] = []): string {
  const games = capsulesOf(player);
  const prizes = [...[3, 6, 12].map((bets) => coinsWorthBets(player, bets)), item(SkuId.GEMS, 8), item(SkuId.CARD_PACK, 1)];
  const gameId = `gacha-${player.id}-${++games.count}`;
  games.held.push({
    gameId,
    prizes: chance.shuffle(prizes),
    opened,
    picksLeft: freePicks - opened.length,
    purchasesLeft: picksForSale,
    isPickPaid: false,
  });
  return gameId;
}

/**
 * With five prizes and [0, 3] opened, this gives [1, 2, 4].
 */
const closedIn = ({ prizes, opened }: Game) => rangeWithout(prizes.length, opened);
const canBuy = (game: Game) => game.picksLeft === 0 && game.purchasesLeft > 0 && closedIn(game).length > 0;
/** Already while free picks are left, so that the price is there when they are used up. */
const isForSale = (game: Game) => game.purchasesLeft > 0 && !game.isPickPaid && closedIn(game).length > game.picksLeft;

function stateOf(game: Game): Sent<GachaGameState> {
  const { prizes, opened, picksLeft, isPickPaid } = game;
  const closed = closedIn(game);
  const last = opened.at(-1);
  // A new game is at PICK, and after the first capsule at NEW_STAGE. After the second no pick is
  // left, but one can be bought, so it is PICK again. With all five open it is FINISH.
  return {
    currentStep: picksLeft > 0 ? (last === undefined ? 'PICK' : 'NEW_STAGE') : canBuy(game) ? 'PICK' : 'FINISH',
    items: closed,
    hasNoMoreItems: closed.length === 0,
    isLastItem: closed.length === 1,
    possibleRewards: closed.map((capsule) => prizes[capsule]!).sort((a, b) => (a.skuId < b.skuId ? -1 : 1)),
    pickAvailable: picksLeft > 0 && closed.length > 0,
    purchaseAvailable: canBuy(game),
    isPickPaid,
    rewards: opened.map((capsule) => prizes[capsule]!),
    ...(last !== undefined && { pickedItemId: last, lastWonReward: prizes[last]! }),
  };
}

export const gachaGameStandIn = standIn(GachaGameServer, {
  games: (player) => ({ games: capsulesOf(player).held.map(({ gameId }) => ({ gameId })) }),
  state: (player, { gameId }) => stateOf(find(player, gameId)),
  play(player, { gameId, itemId }) {
    const game = find(player, gameId);
    // Both checks come before any change, so a refused play costs no pick. An id outside the
    // prizes is refused like one that is already open.
    if (game.picksLeft === 0 || !closedIn(game).includes(itemId)) refuse(409, `Capsule ${itemId} cannot be opened now.`);
    game.opened.push(itemId);
    game.picksLeft--;
    return stateOf(game);
  },
  confirmPurchase(player, { gameId }) {
    const game = find(player, gameId);
    if (!game.isPickPaid) refuse(402, 'The pick is not paid.');
    // A paid pick becomes a usable one here: from 0 picks and 3 purchases to 1 and 2. Clearing the
    // flag makes a second confirmation refuse with 402.
    Object.assign(game, { isPickPaid: false, picksLeft: game.picksLeft + 1, purchasesLeft: game.purchasesLeft - 1 });
    return stateOf(game);
  },
  collect(player, { gameId }) {
    const game = find(player, gameId);
    // A player may stop while picks are still for sale, but not with one in hand or paid for,
    // unless no capsule is left to open.
    if ((game.picksLeft > 0 || game.isPickPaid) && closedIn(game).length > 0) refuse(409, 'The game is not over.');
    const games = capsulesOf(player);
    // Taken out before the prizes are granted; a repeated collect then finds no such game and is
    // refused.
    games.held = games.held.filter((other) => other !== game);
    return {
      rewards: grant(
        player,
        game.opened.map((capsule) => game.prizes[capsule]!),
      ),
    };
  },
});

sellsExtraPicks({
  waits: (player) => capsulesOf(player).held.some(isForSale),
  give(player, gameId) {
    // Asks isForSale again for this very game: one that already has a paid pick waiting takes no
    // second payment, and the answer is false.
    const game = capsulesOf(player).held.find((one) => one.gameId === gameId && isForSale(one));
    if (game) game.isPickPaid = true;
    return game !== undefined;
  },
});

/** One for every fifth level. */
hears(LevelledUp, (player, { level }) => {
  // Levels 10, 15, 20 and so on bring a game; level 5 doesn't.
  if (level % 5 === 0 && level >= 10 && isOn(player, 'gachaMinigame')) tell(player, GachaGameWon, { gameId: holdGachaGame(player) });
});

operators({ on: ['gachaMinigameExtraPicks'] });
