/** The server's side: seasons of albums, packs and what is in them, and every card that a player has ever got. */

import { clock } from '../../../runtime/clock.ts';
import { clamp, range, sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { hears, LevelledUp, LoggedIn, Spun } from '../../../stand-in/events.ts';
import { grant, grants, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { personWith, playerWith, tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { days, seasonAt } from '../../../stand-in/time.ts';
import { noteCardsSent } from '../../social/gifts/stand-in.ts';
import { catalogue, pictureOf, type SetName, setNames, shinySet, stars } from './catalogue.server.ts';
import {
  AlbumCollectionServer,
  type AlbumData,
  CardsReceived,
  type CardType,
  CollectiblesServer,
  type Package,
  type Receipt,
} from './server.ts';

const chance = new Random();

const firstSeasonAlbum = 50;
const season = { days: 56 };
const seasonNames = ['Harbour Nights', 'The Long Summer', 'Lanterns', 'Salt and Sugar', 'Far Shores'];
/** From before the seasons. */
export const oldAlbum = 11;
const collections = { 1: [oldAlbum], 2: [] as number[] };

const ordinarySets = setNames.filter((name) => name !== shinySet);
export const currentAlbum = (): number => firstSeasonAlbum + seasonAt(season).id;
const seasonOf = (albumId: number) => albumId - firstSeasonAlbum;
const setsIn = (albumId: number): SetName[] =>
  albumId === oldAlbum
    ? ['Vault', 'Bakery', 'Garden', 'Band', 'Legends']
    : [...range(9).map((i) => ordinarySets[(seasonOf(albumId) * 4 + i) % ordinarySets.length]!), shinySet];

const frames = ['#ffbe2e', '#4cc26a', '#ff6f9f', '#4aa4f4', '#a46af0', '#ff8a3c', '#27bdb4'];
const typeOf = (set: SetName, place: number): CardType => (set === shinySet ? 'SHINY' : place === 9 ? 'GOLD' : 'SIMPLE');

interface KnownCard {
  readonly id: number;
  readonly albumId: number;
  readonly setId: number;
  readonly type: CardType;
  readonly rareness: number;
}
const setId = (albumId: number, place: number) => albumId * 100 + place + 1;
const cardId = (albumId: number, set: number, place: number) => setId(albumId, set) * 100 + place + 1;
export const cardsIn = (albumId: number): KnownCard[] =>
  setsIn(albumId).flatMap((name, set) =>
    stars.map((rareness, place) => ({
      id: cardId(albumId, set, place),
      albumId,
      setId: setId(albumId, set),
      type: typeOf(name, place),
      rareness,
    })),
  );

const cardWith = (id: number): KnownCard => {
  const albumId = known(Math.floor(id / 10_000));
  return cardsIn(albumId).find((card) => card.id === id) ?? refuse(404, `There is no card ${id}.`);
};

/** One time through an album, until its last card. */
interface Round {
  readonly cards: Record<number, { count: number; isNew: boolean }>;
  readonly paid: number[];
  isComplete: boolean;
}
interface HeldPackage extends Package {
  readonly triggerType: string;
}
export const albumsOf = keeps('albums', () => ({
  /** By album, the latest last. */
  rounds: {} as Record<number, Round[]>,
  /** Coins on which an album's prizes are counted, so that they stay while it is collected. */
  stakes: {} as Record<number, number>,
  packages: [] as HeldPackage[],
  opened: {} as Record<string, Receipt[]>,
  packagesSoFar: 0,
  spins: 0,
  freePackageAt: 0,
}));

const newRound = (): Round => ({ cards: {}, paid: [], isComplete: false });
const roundsOf = (player: Player, albumId: number) => (albumsOf(player).rounds[albumId] ??= [newRound()]);
/** The newest one is -1. */
function roundOf(player: Player, albumId: number, iteration = -1): Round {
  const rounds = roundsOf(player, albumId);
  return rounds.at(iteration < 0 ? -1 : iteration - 1) ?? refuse(404, `There is no round ${iteration} of album ${albumId}.`);
}
const isKnown = (albumId: number) => albumId === oldAlbum || (albumId >= firstSeasonAlbum && albumId <= currentAlbum());
const known = (albumId: number) => (isKnown(albumId) ? albumId : refuse(404, `There is no album ${albumId}.`));

const stakeOf = (player: Player, albumId: number) => (albumsOf(player).stakes[albumId] ??= Math.round(coinsFor(player, 0.4) / 1000) * 1000);
const setReward = (player: Player, albumId: number, place: number) => stakeOf(player, albumId) * (2 + place);
const albumReward = (player: Player, albumId: number) => stakeOf(player, albumId) * 60;

/** Puts cards into the player's album. The last one of a set pays the set, once in a round, and so does the last of the album. */
export function giveCards(
  player: Player,
  cards: readonly KnownCard[],
  about: Partial<Receipt> & { readonly triggerType: string },
): Receipt[] {
  return cards.map(({ id, albumId, setId }) => {
    const round = roundOf(player, albumId);
    const held = (round.cards[id] ??= { count: 0, isNew: false });
    held.isNew ||= held.count === 0;
    held.count++;
    const all = cardsIn(albumId);
    const hasAll = (some: readonly KnownCard[]) => some.every((card) => round.cards[card.id]);
    const finishesSet = !round.paid.includes(setId) && hasAll(all.filter((card) => card.setId === setId));
    const finishesAlbum = !round.isComplete && hasAll(all);
    if (finishesSet) {
      round.paid.push(setId);
      grant(player, [item(SkuId.COINS, setReward(player, albumId, (setId % 100) - 1))]);
    }
    if (finishesAlbum) {
      round.isComplete = true;
      grant(player, [item(SkuId.COINS, albumReward(player, albumId))]);
    }
    return {
      packageId: '',
      packagePresentationType: '',
      tags: [],
      ...about,
      cardId: id,
      totalCount: held.count,
      albumId,
      albumIteration: roundsOf(player, albumId).length,
      setId,
      completedSetMilestoneId: finishesSet ? String(setId) : undefined,
      completedAlbumMilestoneId: finishesAlbum ? '1' : undefined,
    };
  });
}

/** Cards that come by themselves are told at once. Albums of the first generation know them by their ids alone. */
export function sendCards(player: Player, cards: readonly KnownCard[], triggerType: string): void {
  const receipts = giveCards(player, cards, { triggerType });
  for (const isOld of [true, false]) {
    const some = receipts.filter(({ albumId }) => (albumId === oldAlbum) === isOld);
    if (some.length === 0) continue;
    const affectedAlbums = [...new Set(some.map(({ albumId }) => albumId))];
    const told = isOld ? some.map(({ cardId }) => cardId) : some;
    tell(player, CardsReceived, { affectedAlbums, triggerType, cardPayload: { cards: told as Receipt[] } });
  }
}

const weights = [0, 40, 28, 18, 10, 4];
/** Every third card is one that the player lacks, if chance finds one of its stars. The best card of a pack has at least `rareness` stars. */
export function drawCards(player: Player, albumId: number, count: number, rareness = 1, isShiny = false): KnownCard[] {
  const { cards } = roundOf(player, albumId);
  const all = cardsIn(albumId).filter(({ type }) => (type === 'SHINY') === isShiny);
  return range(count).map((i) => {
    const least = i === count - 1 ? clamp(rareness, 1, 5) : 1;
    const level = chance.weighted(weights.flatMap((weight, stars) => (stars >= least ? [[stars, weight] as const] : [])));
    const fitting = all.filter((card) => card.rareness === level);
    const missing = fitting.filter(({ id }) => !cards[id]);
    return (chance.chance(1 / 3) ? chance.pick(missing) : undefined) ?? chance.pick(fitting)!;
  });
}

export const packageKinds = {
  BRONZE: { cardsCount: 3, rareness: 1 },
  SILVER: { cardsCount: 4, rareness: 3 },
  GOLD: { cardsCount: 5, rareness: 4 },
  SHINY: { cardsCount: 1, rareness: 1 },
} as const;
export type PackageKind = keyof typeof packageKinds;

/** Puts a package into the player's hands, still closed. */
export function givePackage(player: Player, kind: PackageKind, triggerType: string, albumId = currentAlbum()): void {
  const albums = albumsOf(player);
  const id = String(albums.packagesSoFar++ + 1);
  albums.packages.push({ id, albumId, presentationType: kind, triggerType, ...packageKinds[kind] });
}

function open(player: Player, packageId: string): Receipt[] {
  const albums = albumsOf(player);
  const found = albums.packages.find(({ id }) => id === packageId);
  if (!found) return albums.opened[packageId] ?? refuse(404, `The player has no package ${packageId}.`);
  const { albumId, cardsCount, rareness, presentationType, triggerType } = found;
  const cards = drawCards(player, albumId, cardsCount, rareness, presentationType === 'SHINY');
  albums.packages = albums.packages.filter((other) => other !== found);
  const about = { packageId, packagePresentationType: presentationType, triggerType };
  return (albums.opened[packageId] = giveCards(player, cards, about));
}

// --- what others give -----------------------------------------------------------------------------------------------

const kindFor = (rareness: number): PackageKind => (rareness >= 4 ? 'GOLD' : rareness >= 3 ? 'SILVER' : 'BRONZE');
const albumIn = (data: { readonly [field: string]: unknown }) => {
  const albumId = Number((data['parameters'] as { albumId?: unknown } | undefined)?.albumId ?? data['albumId']);
  return isKnown(albumId) ? albumId : currentAlbum();
};

grants(SkuId.CARD_PACK, (player, data) => {
  for (let i = 0; i < (data.amount ?? 1); i++) givePackage(player, kindFor(Number(data['rareness'] ?? 1)), 'REWARD', albumIn(data));
});
/** These come without a wrapper. */
grants(SkuId.GLIM_CARDS, (player, data) => {
  const { count = 1, rareness = 1 } = (data['topCard'] ?? {}) as { count?: number; rareness?: number };
  const total = Math.max(Number(data['totalCount'] ?? data.amount ?? 1), count);
  const albumId = albumIn(data);
  const best = range(count).flatMap(() => drawCards(player, albumId, 1, rareness));
  sendCards(player, [...drawCards(player, albumId, total - count), ...best], 'REWARD');
});
grants(SkuId.SHINY_CARD, (player, data) => sendCards(player, drawCards(player, currentAlbum(), data.amount ?? 1, 1, true), 'REWARD'));

const firstLevel = unlockLevelOf(segments.COLLECTIBLES);
const spinsForCards = 60;

hears(LevelledUp, (player, { level }) => {
  if (level === firstLevel) for (const kind of ['BRONZE', 'SILVER', 'GOLD'] as const) givePackage(player, kind, 'WELCOME');
  else if (level > firstLevel) givePackage(player, level % 10 === 0 ? 'GOLD' : level % 5 === 0 ? 'SILVER' : 'BRONZE', 'LEVEL_UP');
});
/** One for each day on which they play. */
hears(LoggedIn, (player) => {
  const albums = albumsOf(player);
  if (player.level < firstLevel || clock.now() < albums.freePackageAt) return;
  albums.freePackageAt = clock.now() + days(1);
  givePackage(player, chance.chance(0.15) ? 'SHINY' : 'SILVER', 'DAILY');
});
hears(Spun, (player, { kind }) => {
  if (kind === 'spin' && player.level >= firstLevel && ++albumsOf(player).spins % spinsForCards === 0)
    sendCards(player, drawCards(player, currentAlbum(), 2), 'SPIN');
});

// --- what the client asks -------------------------------------------------------------------------------------------

const collected = (round: Round) => Object.keys(round.cards).length;

function infoOf(player: Player, albumId: number): Sent<AlbumData> {
  const rounds = roundsOf(player, albumId);
  const isCurrent = albumId === currentAlbum();
  return {
    id: albumId,
    iteration: rounds.length,
    state: isCurrent ? 'OPENED' : 'ARCHIVED',
    millisecondsToClose: isCurrent ? seasonAt(season).endsAt - clock.now() : 0,
    uniqueCardsCollected: collected(rounds.at(-1)!),
    maxReachedIteration: rounds.length,
    maxIterationCount: 3,
    completed: rounds.at(-1)!.isComplete,
    albumType: 'REGULAR',
    collectionId: albumId === oldAlbum ? 1 : 2,
    iterationStrategy: 'LIMITED',
    milestones: [{ id: 1 }],
    totalCards: cardsIn(albumId).length,
  };
}
/** The old one, the current one, and those in which the player has cards. */
const albumsWith = (player: Player) =>
  [...new Set([oldAlbum, ...Object.keys(albumsOf(player).rounds).map(Number), currentAlbum()])].filter(
    (id) => id === oldAlbum || id === currentAlbum() || sum(roundsOf(player, id).map(collected)) > 0,
  );

export const albumsStandIn = {
  ...standIn(CollectiblesServer, {
    brief: (player) => ({ albums: albumsWith(player).map((id) => infoOf(player, id)) }),
    config: (player, { albumId, iteration }) => ({
      id: known(albumId),
      iteration: iteration < 0 ? roundsOf(player, albumId).length : iteration,
      name: albumId === oldAlbum ? 'First Voyage' : seasonNames[seasonOf(albumId) % seasonNames.length]!,
      backgroundAndCoverUrl: 'GlimCards/Album/cover',
      reward: albumReward(player, albumId),
      evolutionRewards: [],
      sets: setsIn(albumId).map((set, place) => {
        const { name, tale, cover, cards } = catalogue[set];
        return {
          id: setId(albumId, place),
          name,
          titleLogoUrl: '',
          backgroundUrl: '',
          imageUrl: pictureOf(set, cover),
          isBranded: false,
          brandedBadgeUrl: '',
          setType: set === shinySet ? 'SHINY' : 'REGULAR',
          setBenefitPercent: 0,
          reward: setReward(player, albumId, place),
          bundleRewards: [],
          cards: Object.entries(cards).map(([icon, name], i) => ({
            id: cardId(albumId, place, i),
            type: typeOf(set, i),
            name,
            rareness: stars[i]!,
            imageUrl: pictureOf(set, icon),
            maskImageUrl: '',
            tradingChannels: stars[i]! < 5 && set !== shinySet ? ['FRIEND_GIFT', 'CLAN_WALL'] : [],
            didYouKnow: tale,
            frameColor: frames[(place + i) % frames.length]!,
            howToGet:
              set === shinySet ? 'Comes in shiny packs.' : stars[i]! > 3 ? 'Comes in silver and gold packs.' : 'Comes in every pack.',
            isLimited: false,
          })),
        };
      }),
    }),
    state(player, { albumId, iteration }) {
      const round = roundOf(player, known(albumId), iteration);
      const cards = Object.entries(round.cards).map(([id, { count, isNew }]) => ({ id: Number(id), count, isNew }));
      return { isFirstMilestoneCompleted: round.isComplete, cards };
    },
    seen(player, { albumId, cardIds }) {
      const { cards } = roundOf(player, known(albumId));
      for (const id of cardIds) if (cards[id]) cards[id].isNew = false;
      return {};
    },
    give(player, { friendId, cards }) {
      if (!personWith(Number(friendId))) refuse(404, `There is no player ${friendId}.`);
      const friend = playerWith(Number(friendId)); // the others keep no albums
      const gifts = cards.flatMap(({ id, count }) => {
        const card = cardWith(id);
        const held = roundOf(player, card.albumId).cards[id];
        if (count < 1 || !held || held.count <= count) refuse(409, `The player has no ${count} spare copies of card ${id}.`);
        held!.count -= count;
        return range(count).map(() => card);
      });
      if (friend) sendCards(friend, gifts, 'GIFTING');
      noteCardsSent(player, friendId);
      return { isGiven: true };
    },
    packages: (player) => ({ packages: albumsOf(player).packages }),
    reveal: (player, { packageIds }) => ({ cards: packageIds.flatMap((id) => open(player, id)) }),
    packagesInfo: (player, { packageIds }) => ({
      packages: packageIds.flatMap((id) => {
        const { cardsCount, rareness } = albumsOf(player).packages.find((one) => one.id === id) ?? {};
        return cardsCount ? { id, rewards: [item(SkuId.GLIM_CARDS, { totalCount: cardsCount, topCard: { count: 1, rareness } })] } : [];
      }),
    }),
  }),
  ...standIn(AlbumCollectionServer, {
    collections: (player) => ({
      collections: { ...collections, 2: albumsWith(player).filter((id) => id !== oldAlbum) },
    }),
  }),
};

operators({ on: ['glimCardsAlbumGalleryV2'], config: { client: { CLAN_ALBUM_LOGIN_TRIGGER_TIME: 4000 } } });
