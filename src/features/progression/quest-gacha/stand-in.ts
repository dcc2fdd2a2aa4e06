import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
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
  readonly gameId: string;
  readonly prizes: readonly Prize[];
  readonly jackpots: readonly { readonly id: string; readonly amount: number }[];
  /** In the order in which they were opened. */
  readonly opened: number[];
  picksLeft: number;
  purchasesLeft: number;
}
const shellsOf = keeps('questGacha', () => ({ games: [] as Game[], count: 0, spare: 0 }));
const gameWith = (player: Player, gameId: string) => shellsOf(player).games.find((game) => game.gameId === gameId);

/** Coins are counted in bets. */
const coins = [1, 1, 2, 2, 3, 4, 6] as const;
const jackpots = { pearl: 20, treasure: 60 } as const;

function prizesFor(player: Player): Prize[] {
  const bet = usualBet(player);
  const goods = [item(SkuId.GEMS, 3), item(SkuId.GEMS, 8), item(SkuId.PACHINKO, { boardId: 1, openImmediately: false })];
  const prizes = [
    ...coins.map((bets) => ({ type: 'COINS', item: item(SkuId.COINS, bets * bet) }) as const),
    ...goods.map((one) => ({ type: 'GOODS', item: one }) as const),
    ...Object.entries(jackpots).map(([jackpot, bets]) => ({ type: 'JACKPOT', jackpot, item: item(SkuId.COINS, bets * bet) }) as const),
  ];
  return chance.shuffle(prizes).map((prize, i) => ({ ...prize, uid: String(i) }));
}

/** A new game with so many picks, and those that were won while there was none. */
export function newMiniGame(player: Player, picks: number): string {
  const own = shellsOf(player);
  const prizes = prizesFor(player);
  const game = {
    gameId: `shells-${++own.count}`,
    prizes,
    jackpots: prizes.flatMap(({ jackpot, item: { skuData } }) => (jackpot ? { id: jackpot, amount: skuData.amount! } : [])),
    opened: [],
    picksLeft: picks + own.spare,
    purchasesLeft: 1,
  };
  own.spare = 0;
  own.games.push(game);
  return game.gameId;
}

function open(game: Game, shell: number): void {
  if (game.opened.includes(shell) || game.picksLeft === 0 || !game.prizes[shell]) return;
  game.opened.push(shell);
  game.picksLeft = game.opened.length === game.prizes.length ? 0 : game.picksLeft - 1;
}

function collect(player: Player, game: Game): readonly Item[] {
  const own = shellsOf(player);
  own.games = own.games.filter((other) => other !== game);
  return grant(
    player,
    game.opened.map((shell) => game.prizes[shell]!.item),
  );
}

/** Plays a game to its end for a player who comes too late to do it. */
export function settleMiniGame(player: Player, gameId: string): void {
  const game = gameWith(player, gameId);
  if (!game) return;
  for (const shell of chance.shuffle([...game.prizes.keys()])) open(game, shell);
  collect(player, game);
}

grants(SkuId.QUEST_MINI_GAME_PICK, (player, { amount = 1 }) => {
  const own = shellsOf(player);
  const game = own.games.at(-1);
  if (game) game.picksLeft += amount;
  else own.spare += amount;
});

const gameForSale = (player: Player) =>
  shellsOf(player).games.findLast(({ picksLeft, purchasesLeft }) => picksLeft === 0 && purchasesLeft > 0);
sells(
  'GACHA_GAME_EXTRA_PICKS',
  (player) => (gameForSale(player) ? [{ cost: 15, currency: 'GEMS', items: [item(SkuId.EXTRA_PICKS, 2)] }] : []),
  {
    bought(player) {
      const game = gameForSale(player);
      if (game) Object.assign(game, { picksLeft: 2, purchasesLeft: game.purchasesLeft - 1 });
      else shellsOf(player).spare += 2; // the payment has come after the game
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
export function miniGameConfiguration(player: Player, gameId: string | undefined) {
  const game = gameId === undefined ? undefined : gameWith(player, gameId);
  return game && { gameId: game.gameId, assetId, items: possibleIn(game), picksAmount: game.picksLeft, jackpots: game.jackpots };
}

function previewOf(game: Game) {
  const { prizes, opened, picksLeft, purchasesLeft, jackpots: plates } = game;
  const without = (taken: readonly number[]) => [...prizes.keys()].filter((shell) => !taken.includes(shell));
  const last = opened.at(-1);
  return {
    gameOver: picksLeft === 0 && purchasesLeft === 0,
    assetId,
    itemsToSelect: without(opened),
    previousItemsToSelect: without(opened.slice(0, -1)),
    userRewards: prizes.flatMap((prize, shell) => (opened.includes(shell) ? answerOf(prize, true) : [])),
    possibleRewards: possibleIn(game),
    lastWonRewardId: last === undefined ? '' : answerOf(prizes[last]!, true).uid,
    purchasesLeft,
    picksLeft,
    currentState: picksLeft > 0 ? ('PICK' as const) : ('GRAB' as const),
    jackpots: plates,
  };
}

export const bonusGameStandIn = standIn(GachaServer, {
  getGamePreview(player, { gameId }) {
    const game = gameWith(player, gameId);
    return game && previewOf(game);
  },
  playBonusGame(player, { gameId, selection }) {
    const game = gameWith(player, gameId) ?? refuse(410, `The game ${gameId} is over.`);
    open(game, selection);
    return previewOf(game);
  },
  collectBonusGame(player, { gameId }) {
    const game = gameWith(player, gameId);
    if (game && game.picksLeft > 0) refuse(409, `The game ${gameId} has ${game.picksLeft} picks left.`);
    return { rewardResults: game ? collect(player, game) : [] };
  },
});
