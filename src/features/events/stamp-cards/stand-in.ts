import { clock } from '../../../runtime/clock.ts';
import { range, sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { type PaymentPageType, SkuId } from '../../../runtime/server/kinds.ts';
import { FlagsTurned, hears } from '../../../stand-in/events.ts';
import { isOn, isRunning, timingOf } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { seeded } from '../../../stand-in/residents.ts';
import { comesWith } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours, seasonAt } from '../../../stand-in/time.ts';
import type { StampBoardType } from './api.ts';
import { StampCardsServer, StampCardsUpdated, type StampMiniGameItemType, type StampType } from './server.ts';

const [needed, tileCount, gamesKept] = [6, 15, 5];
const flag = 'stampCardMiniGame';
const freeStamps = 2;
const chance = new Random();

interface Card {
  /** Counts up. */
  number: number;
  stamps: StampType[];
}
interface MiniGame {
  readonly id: string;
  readonly board: StampBoardType;
  readonly card: Card;
  /** Stamps before the last ones, and how many of those came at once. */
  readonly previous: number;
  readonly granted: number;
  winners?: number[];
  isPaid?: boolean;
}
export const stampsOf = keeps('stampCards', () => ({
  COINS: { number: 0, stamps: [] } as Card,
  GEMS: { number: 0, stamps: [] } as Card,
  games: [] as MiniGame[],
  hadFreeStamps: false,
  boosterUntil: 0,
}));

const kinds = {
  REGULAR: { tile: 'REGULAR', times: 1 },
  GOLDEN: { tile: 'GOLD', times: 2 },
  DIAMOND: { tile: 'DIAMOND', times: 3 },
  RED_DIAMOND: { tile: 'RED_DIAMOND', times: 5 },
  EXTREME: { tile: 'EXTREME', times: 8 },
} as const satisfies Record<StampType, { tile: StampMiniGameItemType; times: number }>;

/** In bets, and in gems. Each stamp raises them by a tenth. */
const pays = [2, 3, 3, 4, 4, 5, 6, 7, 8, 10, 12, 15];
const others = [item(SkuId.GLIM_BUCKS, 2), item(SkuId.HIT_GAME, 1), item(SkuId.STAMP_MULTI_HIT_BOOSTER, 1)];

function tilesOf(player: Player, board: StampBoardType, { number, stamps }: Card) {
  const places = seeded('stamp tiles', player.id, board, number).shuffle(range(tileCount));
  const special = stamps.filter((type) => type !== 'REGULAR');
  const pay = (units: number) => (board === 'GEMS' ? item(SkuId.GEMS, Math.round(units)) : coinsWorthBets(player, units));
  return range(tileCount).map((itemId) => {
    const place = places.indexOf(itemId);
    const { tile, times } = kinds[special[place] ?? 'REGULAR'];
    const other = others[place - pays.length];
    const rewards = other ? [other] : [pay(pays[place]! * times * (1 + stamps.length / 10))];
    return { itemId, itemType: tile, rewards, isGoldenBlackDiamondItem: tile === 'EXTREME' };
  });
}
type Tiles = ReturnType<typeof tilesOf>;

const best = (stamps: readonly StampType[]) => stamps.toSorted((a, b) => kinds[b].times - kinds[a].times)[0] ?? 'REGULAR';
const prizeOf = (stamps: readonly StampType[], tiles: Tiles) => ({
  type: kinds[best(stamps)].tile,
  amount: Math.max(...tiles.flatMap(({ rewards }) => rewards.map(({ skuId, skuData }) => (isMain(skuId) ? (skuData.amount ?? 0) : 0)))),
});
const isMain = (skuId: string) => skuId === SkuId.COINS || skuId === SkuId.GEMS;

function cardOf(player: Player, boardType: StampBoardType) {
  const card = stampsOf(player)[boardType];
  const items = tilesOf(player, boardType, card);
  return {
    boardType,
    cardNumber: card.number + 1,
    expiration: seasonAt(timingOf(flag)(player)).endsAt - clock.now(),
    stampsAmount: needed,
    currentStampsQuantity: card.stamps.length,
    stampsTypes: card.stamps,
    specialPrize: prizeOf(card.stamps, items),
    items,
  };
}

function gameOf(player: Player, { id, board, card, previous, granted, winners = [] }: MiniGame) {
  const before = { ...card, stamps: card.stamps.slice(0, previous) };
  const [previousItems, currentItems] = [tilesOf(player, board, before), tilesOf(player, board, card)];
  const { boosterUntil } = stampsOf(player);
  const hasBooster = boosterUntil > clock.now();
  return {
    minigameId: id,
    boardType: board,
    currentGame: { winItemId: winners[0] ?? -1, winItemIds: winners },
    hasActiveMultiHitBooster: hasBooster,
    ...(hasBooster && { multiHitBoosterEnd: boosterUntil - clock.now() }),
    previousItems,
    currentItems,
    previousSpecialPrize: prizeOf(before.stamps, previousItems),
    specialPrize: prizeOf(card.stamps, currentItems),
    stampsAmount: needed,
    previousStamps: previous,
    grantedStamps: granted,
    stampsTypes: card.stamps,
  };
}

/** A full card can still be played when the season is over, and one that is not full goes on in the next. */
const stateOf = (player: Player) => ({
  cards: isRunning(player, flag) ? [cardOf(player, 'COINS'), cardOf(player, 'GEMS')] : [],
  miniGames: isOn(player, flag)
    ? stampsOf(player)
        .games.filter(({ isPaid }) => !isPaid)
        .map((game) => gameOf(player, game))
    : [],
});

/** One or two stamps at once. The one that fills the card makes a game of it, and a second one begins the next. */
export function stampCard(player: Player, board: StampBoardType, type: StampType, count = 1): void {
  const kept = stampsOf(player);
  const before = kept[board].stamps.length;
  for (let i = 0; i < count; i++) {
    const card = kept[board];
    card.stamps.push(type);
    if (card.stamps.length < needed) continue;
    kept.games.push({ id: `${board}-${player.id}-${card.number}`, board, card, previous: before, granted: count });
    kept.games = kept.games.filter(({ isPaid }, place) => !isPaid || place >= kept.games.length - gamesKept);
    kept[board] = { number: card.number + 1, stamps: [] };
  }
  tell(player, StampCardsUpdated, stateOf(player));
}

const readStamp = (subSkuId = '') => /(REGULAR|GOLDEN|RED_DIAMOND|DIAMOND|EXTREME)_(SINGLE|DOUBLE)$/.exec(subSkuId);
for (const [board, skuId] of [
  ['COINS', SkuId.STAMP_IT],
  ['GEMS', SkuId.GEMS_STAMP_IT],
] as const)
  grants(skuId, (player, { subSkuId }) => {
    const [, type = 'REGULAR', count] = readStamp(subSkuId) ?? [];
    stampCard(player, board, type as StampType, count === 'DOUBLE' ? 2 : 1);
  });
grants(SkuId.STAMP_CARDS_FREE_STAMPS, (player, { amount = 1 }) => {
  for (let i = 0; i < amount; i++) stampCard(player, 'COINS', 'REGULAR');
});
grants(SkuId.STAMP_MULTI_HIT_BOOSTER, (player) => {
  const kept = stampsOf(player);
  kept.boosterUntil = Math.max(kept.boosterUntil, clock.now()) + hours(24);
});

/** The dearer the pack, the better its stamp. */
const stampFor = (cost: number) =>
  cost >= 90
    ? 'RED_DIAMOND_DOUBLE'
    : cost >= 45
      ? 'DIAMOND_DOUBLE'
      : cost >= 18
        ? 'GOLDEN_DOUBLE'
        : cost >= 9
          ? 'GOLDEN_SINGLE'
          : 'REGULAR_SINGLE';
const stampingPages = new Set<PaymentPageType>(['COINS_V2', 'DAILY_DEAL', 'PIGGY_BANK', 'PIGGY_BANK_BUNDLE']);
comesWith((player, { pageType, cost, currency = 'MONEY' }): readonly Item[] => {
  if (currency !== 'MONEY' || !isRunning(player, flag)) return [];
  const stamp = stampFor(cost);
  const data = (board: StampBoardType) => ({ subSkuId: `${board}_${stamp}`, amount: stamp.endsWith('DOUBLE') ? 2 : 1 });
  if (pageType === 'GEMS_V2') return [item(SkuId.GEMS_STAMP_IT, data('GEMS'))];
  return stampingPages.has(pageType) ? [item(SkuId.STAMP_IT, data('COINS'))] : [];
});

hears(FlagsTurned, (player) => tell(player, StampCardsUpdated, stateOf(player)));

const gameWith = (player: Player, id: string): MiniGame =>
  stampsOf(player).games.find((game) => game.id === id) ?? refuse(404, `There is no stamp game ${id}.`);

/** What several tiles pay comes as one sum. */
function playOf(player: Player, game: MiniGame) {
  const winners = game.winners!;
  const tiles = tilesOf(player, game.board, game.card).filter(({ itemId }) => winners.includes(itemId));
  const won = tiles.flatMap(({ rewards }) => rewards);
  const main = won.filter(({ skuId }) => isMain(skuId));
  const rewards = [
    ...(main[0] ? [item(main[0].skuId, sum(main.map(({ skuData }) => skuData.amount ?? 0)))] : []),
    ...won.filter(({ skuId }) => !isMain(skuId)),
  ];
  return { winItemId: winners[0]!, winItemIds: winners.length > 1 ? winners : [], rewards };
}

export const stampCardsStandIn = standIn(StampCardsServer, {
  state: stateOf,
  playGame(player, { minigameId }) {
    const game = gameWith(player, minigameId);
    const hits = stampsOf(player).boosterUntil > clock.now() ? 3 : 1;
    game.winners ??= chance.sample(range(tileCount), hits);
    return { play: playOf(player, game) };
  },
  stopGame(player, { minigameId }) {
    const game = gameWith(player, minigameId);
    if (!game.winners) refuse(409, `The stamp game ${minigameId} has not begun.`);
    const play = playOf(player, game);
    if (!game.isPaid) grant(player, play.rewards);
    game.isPaid = true;
    return { play };
  },
  collectFreeStamps(player) {
    const kept = stampsOf(player);
    if (!kept.hadFreeStamps) grant(player, [item(SkuId.STAMP_CARDS_FREE_STAMPS, freeStamps)]);
    kept.hadFreeStamps = true;
    return stateOf(player);
  },
});
