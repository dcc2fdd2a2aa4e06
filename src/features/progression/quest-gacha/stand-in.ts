import { finish, heldBonusGames, holdBonusGame, playsBonusGame } from '../../../bonus/games.stand-in.ts';
import { rangeWithout } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { gemsFor } from '../../../stand-in/economy.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { GachaServer } from './server.ts';

const assetId = 'quest_gacha';
const chance = new Random();

type Prize = { readonly uid: string; readonly type: 'COINS' | 'GOODS' | 'JACKPOT'; readonly item: Item; readonly jackpot?: string };
interface Game {
  readonly prizes: readonly Prize[];
  readonly jackpots: readonly { readonly id: string; readonly amount: number }[];
  /** In the order in which they were opened. */
  readonly opened: number[];
  picksLeft: number;
  purchasesLeft: number;
}
export const gameType = 'QuestGacha';
const gamesOf = (player: Player) => heldBonusGames(player, gameType).map(({ gameId, game }) => ({ gameId, game: game as Game }));
const gameWith = (player: Player, gameId: string) => gamesOf(player).find((held) => held.gameId === gameId)?.game;
/** Picks that were won while there was no game. */
const sparePicks = keeps('questGachaPicks', () => ({ count: 0 }));

/** Coins are counted in bets. */
const coins = [1, 1, 2, 2, 3, 4, 6] as const;
const jackpots = { pearl: 20, treasure: 60 } as const;

function prizesFor(player: Player): Prize[] {
  const goods = [item(SkuId.GEMS, 3), item(SkuId.GEMS, 8), item(SkuId.PACHINKO, { boardId: 1, openImmediately: false })];
  const prizes = [
    ...coins.map((bets) => ({ type: 'COINS', item: coinsWorthBets(player, bets) }) as const),
    ...goods.map((one) => ({ type: 'GOODS', item: one }) as const),
    ...Object.entries(jackpots).map(([jackpot, bets]) => ({ type: 'JACKPOT', jackpot, item: coinsWorthBets(player, bets) }) as const),
  ];
  return chance.shuffle(prizes).map((prize, i) => ({ ...prize, uid: String(i) }));
}

/** A new game with so many picks, and those that were won while there was none. */
export function newMiniGame(player: Player, picks: number): string {
  const spare = sparePicks(player);
  const prizes = prizesFor(player);
  const game: Game = {
    prizes,
    jackpots: prizes.flatMap(({ jackpot, item: { skuData } }) => (jackpot ? { id: jackpot, amount: skuData.amount! } : [])),
    opened: [],
    picksLeft: picks + spare.count,
    purchasesLeft: 1,
  };
  spare.count = 0;
  return holdBonusGame(player, { type: gameType, bet: 0, game });
}

const closedIn = ({ prizes, opened }: Game) => rangeWithout(prizes.length, opened);

function open(game: Game, shell: number): void {
  game.opened.push(shell);
  game.picksLeft = closedIn(game).length === 0 ? 0 : game.picksLeft - 1;
}

function collect(player: Player, gameId: string, { opened, prizes }: Game): readonly Item[] {
  finish(player, gameId);
  return grant(
    player,
    opened.map((shell) => prizes[shell]!.item),
  );
}

/** Plays a game to its end for a player who comes too late to do it. */
export function settleMiniGame(player: Player, gameId: string): void {
  const game = gameWith(player, gameId);
  if (!game) return;
  for (const shell of chance.shuffle(closedIn(game))) if (game.picksLeft > 0) open(game, shell);
  collect(player, gameId, game);
}

grants(SkuId.QUEST_MINI_GAME_PICK, (player, { amount = 1 }) => {
  const last = gamesOf(player).at(-1);
  if (last) last.game.picksLeft += amount;
  else sparePicks(player).count += amount;
});

const gameForSale = (player: Player) =>
  gamesOf(player).findLast(({ game: { picksLeft, purchasesLeft } }) => picksLeft === 0 && purchasesLeft > 0)?.game;

/** Another game whose picks are sold on the same page. */
interface PickGame {
  readonly waits: (player: Player) => boolean;
  /** Whether the order was for it: the client has named the game. */
  readonly give: (player: Player, gameId: unknown) => boolean;
}
const otherGames: PickGame[] = [];
export const sellsExtraPicks = (game: PickGame): void => void otherGames.push(game);
const pricedAt = (picks: number, cost = 15) => [{ cost, currency: 'GEMS', items: [item(SkuId.EXTRA_PICKS, picks)] }] as const;
/** A shell holds some ten bets. */
const shellPrice = (player: Player) => gemsFor(player, 2 * 10, 15);
sells(
  'GACHA_GAME_EXTRA_PICKS',
  // The page doesn't know which game asks. While both wait, nobody should pay for two shells and get one capsule.
  (player) => (otherGames.some((game) => game.waits(player)) ? pricedAt(1) : gameForSale(player) ? pricedAt(2, shellPrice(player)) : []),
  {
    bought(player, { gameId }) {
      if (otherGames.some((game) => game.give(player, gameId))) return;
      const game = gameForSale(player);
      if (game) Object.assign(game, { picksLeft: 2, purchasesLeft: game.purchasesLeft - 1 });
      else sparePicks(player).count += 2; // the payment has come after the game
    },
  },
);

operators({ assets: { [assetId]: [picture('win_popup_header', 'GlimQuestV3/win-header')] } });

const answerOf = ({ uid, type, jackpot, item: { skuId, skuData } }: Prize, rewarded: boolean) =>
  type === 'GOODS' ? { uid, type, rewarded, skuId, skuData } : { uid: jackpot ?? uid, type, rewarded, amount: skuData.amount! };

/** In an order that doesn't tell what lies where. */
const possibleIn = ({ prizes, opened }: Game) =>
  prizes.map((prize, shell) => answerOf(prize, opened.includes(shell))).sort((a, b) => (a.uid < b.uid ? -1 : 1));

/** For the client to begin with. Nothing once the game is collected. */
export function miniGameConfiguration(player: Player, gameId = '') {
  const game = gameWith(player, gameId);
  return game && { gameId, assetId, items: possibleIn(game), picksAmount: game.picksLeft, jackpots: game.jackpots };
}

playsBonusGame<Game>({
  types: [gameType],
  begin: () => refuse(422, 'Shells are won in the quest.'),
  choices: (game) => (game.picksLeft > 0 ? closedIn(game) : []),
  play: open,
  // What the shells hold is paid when the player collects it.
  prize: ({ picksLeft }) => (picksLeft === 0 ? {} : undefined),
  tell(game) {
    const { prizes, opened, picksLeft, purchasesLeft, jackpots: plates } = game;
    const last = opened.at(-1);
    return {
      assetId,
      itemsToSelect: closedIn(game),
      previousItemsToSelect: closedIn({ ...game, opened: opened.slice(0, -1) }),
      userRewards: prizes.flatMap((prize, shell) => (opened.includes(shell) ? answerOf(prize, true) : [])),
      possibleRewards: possibleIn(game),
      lastWonRewardId: last === undefined ? '' : answerOf(prizes[last]!, true).uid,
      purchasesLeft,
      picksLeft,
      currentState: picksLeft > 0 ? 'PICK' : 'GRAB',
      jackpots: plates,
    };
  },
});

export const questGachaStandIn = standIn(GachaServer, {
  collect(player, { gameId }) {
    const game = gameWith(player, gameId);
    return { rewardResults: game ? collect(player, gameId, game) : [] };
  },
});
