/** The server's side: spare cards that turn wheels. A game that has been paid for stays until its prizes are collected. */

import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { holdBonus, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { powerUp } from '../../in-machine/power-up/stand-in.ts';
import { albumsWith, spareCopies, stakeOf, takeCopies } from '../glim-cards/collection.stand-in.ts';
import { giveChoice } from '../glim-cards/packs.stand-in.ts';
import { cardWith, oldAlbum } from '../glim-cards/seasons.stand-in.ts';
import { craftingOffer } from '../glim-cards/stand-in.ts';
import { CraftingGameServer, type CraftingWedgeType, type PaidWheel } from './crafting/server.ts';
import { type Bet, type PriceType, type WheelRecord, WosServer } from './wheels/server.ts';

const chance = new Random();

interface Wheel {
  readonly id: number;
}
interface HeldGame<W extends Wheel> {
  readonly gameId: string;
  readonly collectionId: number;
  readonly wheels: readonly W[];
}
interface Paid<W extends Wheel> {
  readonly rewards: readonly Item[];
  readonly wheels: readonly W[];
}
const gamesOf = keeps('cardGames', () => ({
  soFar: 0,
  held: {} as Record<string, HeldGame<never> | undefined>,
  /** By game and wheel, in case the answer was lost. */
  paid: {} as Record<string, Paid<never>>,
  /** Stars that the last wheel has left over. */
  balance: { REGULAR: 0, SPECIAL: 0 } as Record<PriceType, number>,
  restsUntil: 0,
  hasPlayed: false,
}));

/** `begin` takes the cards and decides where the wheels stop, `pay` gives the prize of one and says what becomes of the others. */
function cardGame<B, W extends Wheel>(
  name: string,
  begin: (player: Player, bet: B) => Omit<HeldGame<W>, 'gameId'>,
  pay: (player: Player, wheel: W, left: readonly W[]) => Paid<W>,
) {
  const heldBy = (player: Player) => gamesOf(player).held[name] as HeldGame<W> | undefined;
  const hold = (player: Player, game: HeldGame<W> | undefined) => void (gamesOf(player).held[name] = game as HeldGame<never> | undefined);
  return {
    play(player: Player, bet: B): HeldGame<W> {
      const held = heldBy(player);
      if (held) return held;
      const game = { ...begin(player, bet), gameId: `${name}-${++gamesOf(player).soFar}` };
      hold(player, game);
      return game;
    },
    unfinished: (player: Player) => {
      const game = heldBy(player);
      return game ? { game } : {};
    },
    collect(player: Player, { gameId, wheelId }: { gameId: string; wheelId: number }): Paid<W> {
      const [{ paid }, game, key] = [gamesOf(player), heldBy(player), `${gameId}/${wheelId}`];
      const wheel = game?.gameId === gameId ? game.wheels.find(({ id }) => id === wheelId) : undefined;
      if (!game || !wheel)
        return (paid[key] as Paid<W> | undefined) ?? refuse(404, `There is no prize of wheel ${wheelId} in game ${gameId}.`);
      const result = pay(
        player,
        wheel,
        game.wheels.filter((other) => other !== wheel),
      );
      hold(player, result.wheels.length > 0 ? { ...game, wheels: result.wheels } : undefined);
      gamesOf(player).paid = { ...Object.fromEntries(Object.entries(paid).slice(-4)), [key]: result as Paid<never> };
      return result;
    },
  };
}

// --- crafting with the old albums ---------------------------------------------------------------------------------

/** Of the greatest win; the rarer, the more. */
const craftingShares = [1, 0.05, 0.15, 0.08, 0.3, 0.05, 0.2, 0.08, 0.5, 0.05, 0.15, 0.08];
/** By the wheel: what lies beside the coins in some sectors. */
const extras: readonly Readonly<Record<number, CraftingWedgeType>>[] = [
  {},
  { 1: 'COINS_AND_CARD', 5: 'COINS_AND_CARD', 9: 'COINS_AND_CARD' },
  {
    1: 'COINS_AND_CHOOSE_PACKAGE',
    3: 'COINS_AND_CARD',
    5: 'COINS_AND_CHOOSE_PACKAGE',
    7: 'COINS_AND_GOLDEN_CARD',
    9: 'COINS_AND_CHOOSE_PACKAGE',
    11: 'COINS_AND_WILD_CARD',
  },
];

const crafting = cardGame(
  'crafting',
  (
    player,
    { collectionId, wheelId, cards }: { collectionId: number; wheelId: number; cards: { albumId: number; id: number; count: number }[] },
  ) => {
    const albumIds = [...new Set(cards.map(({ albumId }) => albumId))];
    const [albumId = oldAlbum] = albumIds;
    const { wheels, cardBenefits, cardRarenessTypeMultipliers } = craftingOffer(player, albumId);
    const wheel = wheels.find(({ id }) => id === wheelId) ?? refuse(404, `There is no wheel ${wheelId}.`);
    const taken = albumIds.flatMap((album) =>
      takeCopies(
        player,
        album,
        cards.filter((card) => card.albumId === album),
      ),
    );
    const stars = sum(taken.map(({ id, rareness, count }) => rareness * (cardRarenessTypeMultipliers[cardWith(id).type] ?? 1) * count));
    if (stars < wheel.starsCount) refuse(402, `${stars} stars do not pay for a wheel of ${wheel.starsCount}.`);
    const special = cardBenefits.filter(({ cardId }) => taken.some(({ id }) => id === cardId));
    const rarest = Math.max(0, ...special.map(({ rareness }) => rareness));
    const percent = Math.max(0, ...special.map((one) => (one.rareness === rarest ? one.percent : 0)));
    const best = wheel.maxWin * (1 + percent / 100);
    const wedges = craftingShares.map((share, i) => ({
      type: extras[wheelId]?.[i] ?? ('COINS' as const),
      coins: Math.round(best * share),
    }));
    const wonIndex = chance.weighted(craftingShares.map((share, i) => [i, 1 / share] as const));
    const { finishedAlbumBenefitPercent } = wheel;
    const totalReward = Math.round(wedges[wonIndex]!.coins * (1 + finishedAlbumBenefitPercent / 100));
    return { collectionId, wheels: [{ id: wheelId, wedges, wonIndex, totalReward, finishedAlbumBenefitPercent }] };
  },
  (player, { wedges, wonIndex, totalReward }: PaidWheel, wheels) => {
    const { type } = wedges[wonIndex]!;
    const cards: Partial<Record<CraftingWedgeType, Item>> = {
      COINS_AND_CARD: item(SkuId.GLIM_CARDS, { totalCount: 2, albumId: oldAlbum }),
      COINS_AND_WILD_CARD: item(SkuId.WILD_CARD, { amount: 1, subSkuId: 'any' }),
      COINS_AND_GOLDEN_CARD: item(SkuId.GLIM_CARDS, { totalCount: 1, topCard: { count: 1, rareness: 5 }, albumId: oldAlbum }),
    };
    if (type === 'COINS_AND_CHOOSE_PACKAGE') giveChoice(player);
    return { rewards: grant(player, [item(SkuId.COINS, totalReward), ...(cards[type] ? [cards[type]] : [])]), wheels };
  },
);

// --- the wheel of stars -------------------------------------------------------------------------------------------

const seasons = 2; // the collection of the newer albums
const wosWheels = [
  { id: 1, priceType: 'REGULAR', price: 20, share: 4, skin: 'GREEN' },
  { id: 2, priceType: 'REGULAR', price: 60, share: 15, skin: 'SILVER' },
  { id: 3, priceType: 'REGULAR', price: 140, share: 45, skin: 'GOLDEN' },
  { id: 9, priceType: 'SPECIAL', price: 3, share: 3, skin: 'GREEN' },
] as const;
const restMs = hours(3);

const albumsOf = (player: Player, collectionId: number) =>
  collectionId === seasons ? albumsWith(player).filter((id) => id !== oldAlbum) : [];
const offeredCards = (player: Player, collectionId: number) =>
  albumsOf(player, collectionId).flatMap((albumId) => spareCopies(player, albumId));
/** A card of five stars brings a super star, too. */
const worth = ({ rareness }: { rareness: number }): Record<PriceType, number> => ({ REGULAR: rareness, SPECIAL: rareness >= 5 ? 1 : 0 });
const maxWinOf = (player: Player, { share }: { share: number }) => stakeOf(player, Math.max(...albumsOf(player, seasons))) * share;

/** The most common cards first, until they pay for the best wheel that all of them could reach. */
function chooseFor(cards: readonly { id: number; rareness: number; count: number }[], balance: number): { id: number; amount: number }[] {
  const all = balance + sum(cards.map((card) => worth(card).REGULAR * card.count));
  let missing = (wosWheels.findLast(({ priceType, price }) => priceType === 'REGULAR' && price <= all)?.price ?? Infinity) - balance;
  if (missing === Infinity) return [];
  return cards
    .toSorted((a, b) => a.rareness - b.rareness)
    .flatMap(({ id, rareness, count }) => {
      const amount = Math.min(count, Math.max(0, Math.ceil(missing / rareness)));
      missing -= amount * rareness;
      return amount > 0 ? { id, amount } : [];
    });
}

type Wedges = Sent<WheelRecord>['wedges'];
const coins = (amount: number) => ({ ...item(SkuId.COINS, Math.round(amount)), assetKey: '' });
const thing = (skuId: string, data: number | Item['skuData']) => ({ ...item(skuId, data), assetKey: '' });
const bigShares = [1, 0.06, 0.15, 0, 0.3, 0.08, 0.2, 0, 0.5, 0.06, 0.15, 0.1];
const bigWedges = (best: number, skin: string): Wedges =>
  bigShares.map((share, index) => ({
    index,
    multiplier: 1,
    rewards: share
      ? [coins(best * share)]
      : [
          index === 3
            ? thing(SkuId.CARD_PACK, { amount: 1, rareness: 4 })
            : skin === 'GOLDEN'
              ? { ...powerUp(), assetKey: '' }
              : thing(SkuId.GEMS, 40),
        ],
  }));
/** Beside a large wheel it multiplies; alone it pays by itself. */
const smallWedges = (best: number, isAlone: boolean): Wedges =>
  [2, 3, 2, 5, 2, 3, 2, 10].map((multiplier, index) => ({ index, multiplier, rewards: isAlone ? [coins((best * multiplier) / 10)] : [] }));

type StarWheelRecord = Sent<WheelRecord>;
const wheelOfStars = cardGame(
  'stars',
  (player, { collectionId, cards, cardsAmount, wheelIds }: Bet) => {
    const games = gamesOf(player);
    if (clock.now() < games.restsUntil) refuse(409, 'The wheel rests.');
    if (cards.length === 0 || cards.length !== cardsAmount.length) refuse(400, 'Each card needs its amount.');
    const offered = albumsOf(player, collectionId);
    const wanted = cards.map((id, i) => ({ id, count: cardsAmount[i]!, albumId: cardWith(id).albumId }));
    if (wanted.some(({ albumId }) => !offered.includes(albumId))) refuse(409, 'The wheel does not take these cards.');
    const taken = offered.flatMap((album) =>
      takeCopies(
        player,
        album,
        wanted.filter(({ albumId }) => albumId === album),
      ),
    );
    for (const type of ['REGULAR', 'SPECIAL'] as const) {
      games.balance[type] += sum(taken.map((card) => worth(card)[type] * card.count));
      const chosen = wosWheels.filter((wheel) => wheelIds.includes(wheel.id) && wheel.priceType === type);
      if (chosen.length > 1) refuse(400, 'One wheel at a time.');
      games.balance[type] -= sum(chosen.map(({ price }) => price));
      if (games.balance[type] < 0) refuse(402, 'The stars do not pay for this wheel.');
    }
    const chosen = wosWheels.filter(({ id }) => wheelIds.includes(id));
    if (chosen.length === 0) refuse(400, 'No wheel was chosen.');
    const wheels = chosen.map(({ id, priceType, skin, share }): StarWheelRecord => {
      const best = maxWinOf(player, { share });
      const isSmall = priceType === 'SPECIAL';
      const wedges = isSmall ? smallWedges(best, chosen.length === 1) : bigWedges(best, skin);
      const wonIndex = isSmall
        ? chance.weighted(wedges.map(({ index, multiplier }) => [index, 1 / multiplier] as const))
        : chance.weighted(bigShares.map((share, index) => [index, 1 / (share || 0.4)] as const));
      return { id, priceType, skin, wedges, wonIndex };
    });
    games.hasPlayed = true;
    games.restsUntil = clock.now() + restMs;
    return { collectionId, wheels };
  },
  (player, { wedges, wonIndex, priceType }: StarWheelRecord, left) => {
    const { rewards = [], multiplier } = wedges.find(({ index }) => index === wonIndex)!;
    const items = rewards.map(({ skuId, skuData }) => ({ skuId, skuData }) as Item);
    const isSpins = ({ skuId }: Item) => skuId === SkuId.MACHINE_FEATURE_BONUS;
    grant(
      player,
      items.filter((one) => !isSpins(one)),
    );
    for (const spins of items.filter(isSpins)) settleBonus(player, holdBonus(player, 'MACHINE_FEATURE', [spins as never]));
    const times = priceType === 'SPECIAL' ? multiplier : 1;
    const raised = (one: Wedges[number]) => ({
      ...one,
      multiplier: times,
      rewards: one.rewards?.map((sku) => {
        const { amount, ...data } = sku.skuData as Item['skuData'];
        return isSpins(sku as Item) ? sku : { ...sku, skuData: { ...data, amount: Number(amount) * times } };
      }) as never,
    });
    return { rewards: items, wheels: left.map((wheel) => ({ ...wheel, wedges: wheel.wedges.map(raised) })) };
  },
);

export const starWheelStandIn = {
  ...standIn(CraftingGameServer, crafting),
  ...standIn(WosServer, {
    ...wheelOfStars,
    getCooldown: (player, { collectionId }) =>
      collectionId === seasons ? { timeLeft: Math.max(0, gamesOf(player).restsUntil - clock.now()) } : undefined,
    preview(player, { collectionId }) {
      const { balance, hasPlayed } = gamesOf(player);
      const cards = offeredCards(player, collectionId);
      return {
        cards: cards.map(({ id, rareness, count }) => ({
          id,
          amount: count,
          rarity: rareness,
          type: cardWith(id).type,
          prices: Object.entries(worth({ rareness })).map(([priceType, price]) => ({ priceType: priceType as PriceType, price })),
        })),
        chooseForMeCards: chooseFor(cards, balance.REGULAR),
        previousBalance: Object.entries(balance).map(([amountType, amount]) => ({ amountType: amountType as PriceType, amount })),
        showInitialTitle: true,
        showIntroTooltip: !hasPlayed,
      };
    },
    wheels: (player, { collectionId }) => ({
      wheels: collectionId === seasons ? wosWheels.map((wheel) => ({ ...wheel, maxWin: maxWinOf(player, wheel) })) : [],
    }),
  }),
};

operators({ on: [segments.CRAFTING_BOTTOM_PROMO_INDICATION], config: { wos_2: { assets_loading_timeout_sec: 30 } } });
