/** The server's side of the puzzles: what is behind each card. */

import { setRecoverable } from '../../features/shared/recovery/stand-in.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { isOn } from '../../stand-in/flags.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../stand-in/inventory.ts';
import { operators, picture } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { sells } from '../../stand-in/sales.ts';
import { type Sent, standIn } from '../../stand-in/stand-in.ts';
import { hours } from '../../stand-in/time.ts';
import { playsHeroGame } from '../hero-games/stand-in.ts';
import { puzzles, recoveryType } from './puzzles.ts';
import { PuzzleServer, type PuzzleState } from './server.ts';

const chance = new Random();
/** With all that can be bought, the player sees the whole picture. */
const [freePicks, picksInPurchase, purchases] = [4, 4, 2];

interface Game {
  readonly gameId: string;
  readonly gameType: string;
  /** Behind each card. */
  readonly prizes: readonly Item[];
  /** In the order in which they were picked. */
  readonly opened: { readonly itemId: number; readonly isPaid: boolean }[];
  picksLeft: number;
  /** Of those, so many were bought. */
  paidPicks: number;
  purchasesLeft: number;
}
export const puzzlesOf = keeps('puzzleCards', () => ({ count: 0, held: [] as Game[], sparePicks: {} as Record<string, number> }));
const find = (player: Player, gameId: string) =>
  puzzlesOf(player).held.find((game) => game.gameId === gameId) ?? refuse(404, `No puzzle ${gameId} is open.`);

/** In bets. */
const coins = [1, 1.5, 2, 2, 2.5, 3, 4, 5, 8];

/** Gives the player a puzzle, which waits until they play it. */
export function holdPuzzle(player: Player, gameType: string): string {
  const games = puzzlesOf(player);
  const blast = isOn(player, 'BlastSeasonal') ? item(SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION, 2) : item(SkuId.GEMS, 4);
  const prizes = [...coins.map((bets) => coinsWorthBets(player, bets)), item(SkuId.GEMS, 3), item(SkuId.GEMS, 6), blast];
  const gameId = `puzzle-${player.id}-${++games.count}`;
  const paidPicks = games.sparePicks[gameType] ?? 0;
  games.sparePicks[gameType] = 0;
  games.held.push({
    gameId,
    gameType,
    prizes: chance.shuffle(prizes),
    opened: [],
    picksLeft: freePicks + paidPicks,
    paidPicks,
    purchasesLeft: purchases,
  });
  return gameId;
}
/** Stories and tests: cards that were opened already. */
export function openCards(player: Player, gameId: string, many: number): void {
  const game = find(player, gameId);
  for (const itemId of game.prizes.keys()) if (game.opened.length < many) openCard(player, game, itemId);
}

function openCard(player: Player, game: Game, itemId: number): void {
  const isOpen = game.opened.some((one) => one.itemId === itemId);
  if (game.picksLeft === 0 || isOpen || !game.prizes[itemId]) refuse(409, `Card ${itemId} cannot be opened now.`);
  const isPaid = game.paidPicks >= game.picksLeft;
  game.opened.push({ itemId, isPaid });
  game.picksLeft--;
  if (isPaid) game.paidPicks--;
  setRecoverable(player, recoveryType, game.gameId, true);
}

function stateOf({ prizes, opened, picksLeft, paidPicks, purchasesLeft }: Game): Sent<PuzzleState> {
  return {
    items: prizes.map((_, itemId) => {
      const card = opened.find((one) => one.itemId === itemId);
      const isPaid = card ? card.isPaid : picksLeft > 0 && paidPicks >= picksLeft;
      const characteristic = isPaid ? 'paidPickItem' : 'freePickItem';
      return { itemId, info: { active: !card, feature: card ? itemId : -1, selected: card !== undefined, groupId: 0, characteristic } };
    }),
    completedItems: opened.map(({ itemId }) => ({ itemId, reward: prizes[itemId]! })),
    picksLeft,
    purchasesLeft,
  };
}

export const puzzleCardsStandIn = standIn(PuzzleServer, {
  games: (player) => ({ games: puzzlesOf(player).held.map(({ gameId, gameType }) => ({ gameId, gameType })) }),
  state: (player, { gameId }) => stateOf(find(player, gameId)),
  pick(player, { gameId, itemId }) {
    const game = find(player, gameId);
    openCard(player, game, itemId);
    return stateOf(game);
  },
  collect(player, { gameId }) {
    const game = find(player, gameId);
    const { opened, prizes, picksLeft } = game;
    if (picksLeft > 0 && opened.length < prizes.length) refuse(409, 'There are picks left.');
    const games = puzzlesOf(player);
    games.held = games.held.filter((other) => other !== game);
    setRecoverable(player, recoveryType, game.gameId, false);
    const isOpen = (card: number) => opened.some(({ itemId }) => itemId === card);
    return {
      rewards: grant(
        player,
        opened.map(({ itemId }) => prizes[itemId]!),
      ),
      missed: prizes.flatMap((reward, itemId) => (isOpen(itemId) ? [] : { itemId, reward })),
    };
  },
});

/** Picks that come when no game waits for them are kept for the next one. */
grants(SkuId.EXTERNAL_GAMES_IN_GAME, (player, { amount = 0, gameType }) => {
  const { held, sparePicks } = puzzlesOf(player);
  const type = String(gameType);
  const game = held.find((one) => one.gameType === type && one.picksLeft === 0);
  if (!game) return void (sparePicks[type] = (sparePicks[type] ?? 0) + amount);
  game.picksLeft = game.paidPicks = amount;
  game.purchasesLeft--;
});

const levels = [10, 14, 18];
for (const [i, { heroId, gameType, extraPicks }] of puzzles.entries()) {
  playsHeroGame({
    heroId,
    gameType,
    coolDownMs: hours(8),
    isAvailable: ({ level }) => level >= levels[i]!,
    begin: (player) => puzzlesOf(player).held.find((game) => game.gameType === gameType)?.gameId ?? holdPuzzle(player, gameType),
  });
  sells(extraPicks, (player) => {
    const game = puzzlesOf(player).held.find((one) => one.gameType === gameType && one.picksLeft === 0);
    if (!game || game.purchasesLeft === 0) return [];
    const isFirst = game.purchasesLeft === purchases;
    const items = [item(SkuId.EXTERNAL_GAMES_IN_GAME, { amount: picksInPurchase, gameType })];
    return [{ cost: isFirst ? 20 : 30, oldCost: isFirst ? 20 : 40, currency: 'GEMS', items }];
  });
}
sells('PUZZLE_GAME_OUT_OF_GEMS', [
  { cost: 0.99, items: [item(SkuId.GEMS, 50)] },
  { cost: 1.99, items: [item(SkuId.GEMS, 110)] },
  { cost: 4.99, items: [item(SkuId.GEMS, 300)] },
]);

operators({
  on: ['isComfortZoneBasedPuzzleGemsOffer'],
  assets: {
    ExtraInfoBubble: (player) => (isOn(player, 'BlastSeasonal') ? [picture('ExtraInfoBubble', 'puzzle_game/bubble')] : []),
    PuzzleRewards: [picture(SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION, 'puzzle_game/blast')],
  },
});
