import { newId } from '../../../runtime/base/bytes.ts';
import { clock } from '../../../runtime/clock.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { spinWorth } from '../../../stand-in/economy.ts';
import { hears, raise, serverEvent, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Offer, sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days } from '../../../stand-in/time.ts';
import { PromotionStarted } from '../machine-calendar/stand-in.ts';
import { crownsOf } from './boxes/page-completion.ts';
import { type LootBoxContents, LootBoxServer, type StoreName } from './server.ts';

const machines: Readonly<Record<number, StoreName>> = {
  12: 'FUN_POINTS',
  297: 'STAR_POINTS',
  466: 'PET',
  526: 'PUZZLE',
  536: 'PUZZLE',
  643: 'HEROES',
};
/** More of them have the heroes' store while there is a season. */
export const heroesMachines: readonly number[] = [478, 571, 643];
const machinesFor = (player: Player): Readonly<Record<number, StoreName>> =>
  isOn(player, 'glimHeroes')
    ? { ...machines, ...Object.fromEntries(heroesMachines.map((machine) => [machine, 'HEROES'] as const)) }
    : machines;
const coins: Readonly<Record<StoreName, string>> = {
  FUN_POINTS: SkuId.FUN_POINTS,
  STAR_POINTS: SkuId.STAR_COINS,
  PET: SkuId.PET_POINTS,
  PUZZLE: SkuId.PUZZLE_COINS,
  HEROES: SkuId.GLIM_VEVU_COINS,
};
const chance = new Random();

operators({ settings: { IN_GAME_STORE: (player) => ({ machines: machinesFor(player) }) } });

/** Until when each promotion runs, by machine. */
export const promotionsOf = keeps('machinePromotions', () => ({ FUN_TIME: 0, GAME_CRAZE: 0 }));
const isRunning = (player: Player, promotion: 'FUN_TIME' | 'GAME_CRAZE') => promotionsOf(player)[promotion] > clock.now();

/** Coins of its store that a spin at the usual bet brings. */
const coinsASpin = 10;
/** In fun time they are twice as many. A game craze raises all wins by a part, which still leaves them below the bets. */
hears(Spun, (player, { machine, kind, bet, win }) => {
  const store = machines[machine];
  if (!store || (store === 'HEROES' && isOn(player, 'glimHeroes'))) return; // the heroes' season brings its coins
  const isOfPromotions = store === 'FUN_POINTS' || store === 'STAR_POINTS';
  const times = isOfPromotions && isRunning(player, 'FUN_TIME') ? 2 : 1;
  if (kind === 'spin') grant(player, [item(coins[store], Math.round(times * coinsASpin * spinWorth(player, bet)))]);
  const more = isOfPromotions && isRunning(player, 'GAME_CRAZE') ? Math.floor(win / 25) : 0;
  if (more > 0) grant(player, [item(SkuId.COINS, more)]);
});

const promotion = (name: 'FUN_TIME' | 'GAME_CRAZE', weeks = 1) => [item(SkuId.PROMO, { subSkuId: name, weeks })];
const start =
  (machine: number) =>
  (player: Player, { items, offerId }: Offer): void => {
    for (const { skuData } of items) {
      const [name, own] = [offerId === 'GAME_CRAZE' ? offerId : (skuData.subSkuId as 'FUN_TIME' | 'GAME_CRAZE'), promotionsOf(player)];
      const weeks = Number(skuData['weeks']);
      own[name] = Math.max(clock.now(), own[name]) + days(7 * weeks);
      raise(player, PromotionStarted, { machine, weeks, gameCrazeUntil: own.GAME_CRAZE });
    }
  };
const promotionOffers =
  (currency: 'FUN_POINTS' | 'STAR_COINS', [funTime, funTimeWeek, craze, crazeWeek]: readonly number[]) =>
  (player: Player): Offer[] => [
    isRunning(player, 'FUN_TIME')
      ? { optionId: funTime!, cost: 25, currency: 'GEMS', items: promotion('FUN_TIME') }
      : { optionId: funTime!, cost: 200, currency, items: promotion('FUN_TIME') },
    isRunning(player, 'GAME_CRAZE')
      ? { optionId: craze!, cost: 40, currency: 'GEMS', items: promotion('GAME_CRAZE') }
      : { optionId: craze!, cost: 400, currency, items: promotion('GAME_CRAZE') },
    ...(isRunning(player, 'FUN_TIME')
      ? [{ optionId: funTimeWeek!, cost: 45, currency: 'GEMS', items: promotion('FUN_TIME', 2) } as const]
      : []),
    ...(isRunning(player, 'GAME_CRAZE')
      ? [{ optionId: crazeWeek!, cost: 70, currency: 'GEMS', items: promotion('GAME_CRAZE', 2) } as const]
      : []),
  ];
/** They serve both promotions: the order says which one is meant. */
const extraPromotions = [1, 2, 3].map((count): Offer => ({
  optionId: count,
  cost: 150 * count,
  currency: 'STAR_COINS',
  items: promotion('FUN_TIME', count),
}));
sells('FUN_POINTS_STORE', promotionOffers('FUN_POINTS', [1, 2, 3, 4]), { bought: start(12) });
sells('STAR_POINTS_STORE', (player) => [...promotionOffers('STAR_COINS', [101, 103, 102, 104])(player), ...extraPromotions], {
  bought: start(297),
});

type BoxStore = 'PET' | 'PUZZLE' | 'HEROES';
export const BoxOpened = serverEvent<{ readonly store: BoxStore; readonly contents: LootBoxContents['Contents'] }>();
/** A page is full: with cards, or with the crowns of duplicates. */
export const PageFilled = serverEvent<{ readonly page: string; readonly isWithCrowns: boolean }>();

/** A page takes some eighty spins, so it gives back about six coins of a hundred. */
export const pagePrize = (player: Player): Item => coinsWorthBets(player, 5);
const gemsForCrowns = 2;

/** Each page of the collection has six cards, the last ones rare. */
export const [pages, pageCards, pageSize] = [
  { PET: ['bunnies', 'cats', 'dogs'], PUZZLE: ['sea', 'sky'], HEROES: ['knights', 'mages'] },
  6,
  12,
];
interface Box {
  readonly boxGuid: string;
  readonly boxType: string;
  readonly store: BoxStore;
  cards: number;
}
export const boxesOf = keeps('lootBoxes', () => ({
  waiting: [] as Box[],
  held: {} as Record<string, number[]>,
  /** Crowns of duplicates, by page. */
  duplicates: {} as Record<string, number>,
  opened: {} as Record<
    string,
    { contents: LootBoxContents; duplicates: { pageId: string; progress: number; size: number }[]; rewards: readonly Item[] }
  >,
}));

const upgradeOffers = (player: Player, store: BoxStore): Offer[] =>
  boxesOf(player)
    .waiting.filter((box) => box.store === store && box.cards < 6)
    .slice(0, 1)
    .map(({ boxGuid }) => ({
      optionId: 90,
      cost: 3,
      currency: 'GEMS',
      items: [item(SkuId.UPGRADE_LOOTBOX, { boxGuid, upgrades: ['cards'] })],
    }));

function sellBoxes(
  pageType: 'PET_STORE' | 'PUZZLE_STORE' | 'GLIM_HEROES_STORE',
  store: BoxStore,
  currency: 'PET_POINTS' | 'PUZZLE_COINS' | 'HERO_COINS',
  boxes: Readonly<Record<string, readonly [cost: number, cards: number]>>,
): void {
  const offers = Object.entries(boxes).map(([boxType, [cost, cards]]): Offer => ({
    cost,
    currency,
    items: [item(SkuId.CREATE_LOOTBOX, { boxType, cards })],
  }));
  sells(pageType, (player) => [...offers, ...upgradeOffers(player, store)], {
    bought(player, { items: [bought] }) {
      const { waiting } = boxesOf(player);
      const { boxGuid, boxType, cards } = bought!.skuData;
      const upgraded = waiting.find((box) => box.boxGuid === boxGuid);
      if (upgraded) upgraded.cards += 3;
      else waiting.push({ boxGuid: newId(), boxType: String(boxType), store, cards: Number(cards) });
    },
  });
}
// A card costs less in a larger box.
sellBoxes('PET_STORE', 'PET', 'PET_POINTS', { bunny: [60, 2], cat: [85, 3], dog: [135, 5] });
sellBoxes('PUZZLE_STORE', 'PUZZLE', 'PUZZLE_COINS', { small: [60, 2], medium: [85, 3], large: [135, 5] });
sellBoxes('GLIM_HEROES_STORE', 'HEROES', 'HERO_COINS', { crest: [50, 2], shield: [70, 3], crown: [90, 4], dragon: [130, 6] });

/** New cards fill a page, others bring crowns; both pay when they are enough. */
function openBox(player: Player, { store, cards }: Box) {
  const own = boxesOf(player);
  const before = pages[store].map((pageId) => ({ pageId, progress: own.duplicates[pageId] ?? 0, size: pageSize }));
  const Contents = Array.from({ length: cards }, () => {
    const [page, Id] = [chance.pick(pages[store])!, chance.weighted([5, 5, 5, 3, 3, 1].map((weight, id) => [id, weight] as const))];
    const held = (own.held[page] ??= []);
    const isNew = !held.includes(Id);
    if (isNew) held.push(Id);
    else own.duplicates[page] = (own.duplicates[page] ?? 0) + crownsOf(page, Id);
    return { Id, CollectionSetName: page, IsExtra: false, IsNew: isNew, IsDuplicate: !isNew, IsMissed: false };
  });
  raise(player, BoxOpened, { store, contents: Contents });
  return { contents: { AdditionalInfo: {}, Contents }, duplicates: before, rewards: payPages(player, store) };
}

/** Pages that are full pay, and begin anew. */
export function payPages(player: Player, store: BoxStore): readonly Item[] {
  const own = boxesOf(player);
  const rewards: Item[] = [];
  for (const page of pages[store]) {
    if (own.held[page]?.length === pageCards) {
      rewards.push(pagePrize(player));
      own.held[page] = [];
      raise(player, PageFilled, { page, isWithCrowns: false });
    }
    if ((own.duplicates[page] ?? 0) >= pageSize) {
      rewards.push(item(SkuId.GEMS, gemsForCrowns));
      own.duplicates[page] = 0;
      raise(player, PageFilled, { page, isWithCrowns: true });
    }
  }
  return grant(player, rewards);
}

export const lootBoxStandIn = standIn(LootBoxServer, {
  waiting: (player, { store }) => ({ boxes: boxesOf(player).waiting.filter((box) => box.store === store) }),
  open(player, { boxGuid }) {
    const own = boxesOf(player);
    const known = own.opened[boxGuid];
    if (known) return known; // its answer was lost on the way
    const box = own.waiting.find((one) => one.boxGuid === boxGuid) ?? refuse(404, `The player has no box ${boxGuid}.`);
    own.waiting = own.waiting.filter((one) => one !== box);
    const answer = openBox(player, box);
    own.opened = { [boxGuid]: answer };
    return answer;
  },
});
