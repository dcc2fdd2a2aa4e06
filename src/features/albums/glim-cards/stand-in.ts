/** The server's side: seasons of albums, packs and what is in them, and every card that a player has ever got. */

import { clock } from '../../../runtime/clock.ts';
import { clamp, range, sum } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { hears, LevelledUp, LoggedIn, raise, serverEvent, Spun } from '../../../stand-in/events.ts';
import { grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, text } from '../../../stand-in/operators.ts';
import { personWith, playerWith, tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { days, seasonAt } from '../../../stand-in/time.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { noteCardsSent } from '../../social/gifts/stand-in.ts';
import { catalogue, pictureOf, type SetName, setNames, shinySet, stars } from './catalogue.stand-in.ts';
import { CraftingServer, type CraftingWheels } from './crafting.ts';
import {
  AlbumCollectionServer,
  type AlbumData,
  CardNotification,
  CardsReceived,
  type CardType,
  CollectiblesServer,
  type Package,
  type Receipt,
  ShinySetsUnlocked,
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
export const setsIn = (albumId: number): SetName[] =>
  albumId === oldAlbum
    ? ['Vault', 'Bakery', 'Garden', 'Band', 'Legends']
    : [...range(9).map((i) => ordinarySets[(seasonOf(albumId) * 4 + i) % ordinarySets.length]!), shinySet];

const frames = ['#ffbe2e', '#4cc26a', '#ff6f9f', '#4aa4f4', '#a46af0', '#ff8a3c', '#27bdb4'];
/** In the newer albums, the best card of every third set is an ace. */
const bestCard = (set: SetName): CardType => (setNames.indexOf(set) % 3 === 0 ? 'ACE' : 'GOLD');
/** One set of each newer album is printed on stickers: the first ordinary one without an ace. */
const stickersIn = (albumId: number): SetName | undefined =>
  albumId === oldAlbum ? undefined : setsIn(albumId).find((set) => set !== shinySet && bestCard(set) !== 'ACE');
/** And the last ordinary one belongs to the clan. */
const clanSetIn = (albumId: number): SetName | undefined =>
  albumId === oldAlbum ? undefined : setsIn(albumId).findLast((set) => set !== shinySet && set !== stickersIn(albumId));
const typeOf = (albumId: number, set: SetName, place: number): CardType =>
  set === stickersIn(albumId)
    ? place < 9
      ? 'STICKER'
      : 'GOLD_STICKER'
    : set === shinySet
      ? 'SHINY'
      : albumId === oldAlbum
        ? place < 8
          ? 'SIMPLE'
          : place < 9
            ? 'GOLD'
            : 'ACE'
        : place < 9
          ? 'SIMPLE'
          : bestCard(set);
/** These may also come on foil. */
export const hasShinyVersion = ({ albumId, type, rareness }: Pick<KnownCard, 'albumId' | 'type' | 'rareness'>) =>
  albumId !== oldAlbum && !['SHINY', 'STICKER', 'GOLD_STICKER'].includes(type) && rareness >= 4;
/** Why cards come that another member of the clan has found. */
const fromClan = 'CLAN';
/** It has the id of a place that no set has. */
const shinyVersion = 50;

interface KnownCard {
  readonly id: number;
  readonly albumId: number;
  readonly setId: number;
  readonly type: CardType;
  readonly rareness: number;
  /** This copy of it is on foil. */
  readonly isShiny?: boolean;
}
const setId = (albumId: number, place: number) => albumId * 100 + place + 1;
const cardId = (albumId: number, set: number, place: number) => setId(albumId, set) * 100 + place + 1;
export const stickerSetOf = (albumId: number): number => setId(albumId, setsIn(albumId).indexOf(stickersIn(albumId)!));
/** In the oldest album there is none. */
export const clanSetOf = (albumId: number): number => setId(albumId, setsIn(albumId).indexOf(clanSetIn(albumId)!));
const cardsByAlbum = new Map<number, readonly KnownCard[]>();
export function cardsIn(albumId: number): KnownCard[] {
  const cards = cardsByAlbum.get(albumId) ?? printedIn(albumId);
  cardsByAlbum.set(albumId, cards);
  return [...cards];
}
const printedIn = (albumId: number): KnownCard[] =>
  setsIn(albumId).flatMap((name, set) =>
    stars.map((rareness, place) => ({
      id: cardId(albumId, set, place),
      albumId,
      setId: setId(albumId, set),
      type: typeOf(albumId, name, place),
      rareness,
    })),
  );

/** One card of each newer album grows with its copies: the best one of the clan's set. */
export const evolvingCard = (albumId: number): number | undefined => {
  const set = clanSetIn(albumId);
  return set && cardId(albumId, setsIn(albumId).indexOf(set), stars.length - 1);
};

/** Plain, or on foil. */
export const cardWith = (id: number): KnownCard => {
  const albumId = known(Math.floor(id / 10_000));
  const found = cardsIn(albumId).find((card) => card.id === id || (hasShinyVersion(card) && card.id + shinyVersion === id));
  return found ? { ...found, isShiny: found.id !== id } : refuse(404, `There is no card ${id}.`);
};

/** One time through an album, until its last card. */
interface Round {
  /** `from`: who has found it for their whole clan. */
  readonly cards: Record<number, { count: number; isNew: boolean; shiny?: number; from?: number }>;
  readonly paid: number[];
  /** Sets that have paid for their cards on foil, too. */
  paidOnFoil?: number[];
  /** Their cards on foil bring nothing yet. */
  lockedFoilSets?: readonly number[];
  isComplete: boolean;
  isEvolved?: boolean;
  /** Its shiny set takes part. */
  isShinyOpen?: boolean;
}
interface HeldPackage extends Package {
  readonly albumId: number;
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
/** Of the next season the player sees the cover. */
const upcomingAlbum = () => currentAlbum() + 1;
const shown = (albumId: number) => (albumId === upcomingAlbum() ? albumId : known(albumId));

export function stakeOf(player: Player, albumId: number): number {
  const { stakes } = albumsOf(player);
  const stake = stakes[albumId] ?? Math.round(coinsFor(player, 0.4) / 1000) * 1000;
  if (albumId !== upcomingAlbum()) stakes[albumId] = stake;
  return stake;
}
/** By so many percent some sets of the old album pay more than others. */
const benefitOf = (albumId: number, place: number): number => (albumId === oldAlbum && place % 2 === 1 ? 25 : 0);
const setPrize = (player: Player, albumId: number, place: number): Item[] => [
  item(SkuId.COINS, Math.round(stakeOf(player, albumId) * (2 + place) * (1 + benefitOf(albumId, place) / 100))),
  ...(albumId === oldAlbum ? [] : place === 9 ? [item(SkuId.GEMS, 150)] : place % 3 === 2 ? [item(SkuId.CARD_PACK, 1)] : []),
];
const albumPrize = (player: Player, albumId: number): Item[] => [
  item(SkuId.COINS, stakeOf(player, albumId) * 60),
  ...(albumId === oldAlbum ? [] : [item(SkuId.GEMS, 500)]),
];

/** For having all cards of a set on foil that come so. */
const foilPrizeOfSet = (player: Player, albumId: number, place: number): number =>
  cardsIn(albumId).some((card) => card.setId === setId(albumId, place) && hasShinyVersion(card))
    ? stakeOf(player, albumId) * (3 + place)
    : 0;
/** The same in the whole album. */
const evolutionPrize = (player: Player, albumId: number): Item[] => [
  item(SkuId.COINS, stakeOf(player, albumId) * 100),
  item(SkuId.GEMS, 1000),
];

/** The old album pays at once. What the newer ones pay waits until the player has seen what they have finished. */
function pay(player: Player, albumId: number, prize: Item[], about: { collectiblesSetId: number } | { milestoneId: string }): void {
  if (albumId === oldAlbum) return void grant(player, prize);
  const info = { ...about, collectiblesAlbumId: albumId, collectiblesAlbumRunNumber: roundsOf(player, albumId).length };
  holdBonus(player, 'milestoneId' in about ? 'COLLECTIBLES_ALBUM' : 'COLLECTIBLES_SET', prize, info);
}

const setsBeforeShiny = 3;
/** The shiny set opens with the third ordinary one that is full, or with its first card. */
function openShinySet(player: Player, albumId: number, round: Round, isForced: boolean): void {
  if (round.isShinyOpen || albumId === oldAlbum || (!isForced && round.paid.length < setsBeforeShiny)) return;
  round.isShinyOpen = true;
  const place = setsIn(albumId).indexOf(shinySet);
  const { name, cover } = catalogue[shinySet];
  tell(player, ShinySetsUnlocked, { albumId, sets: [{ id: setId(albumId, place), name, imageUrl: pictureOf(shinySet, cover) }] });
}

export interface HistoryEntry {
  readonly cardId: number;
  readonly albumId: number;
  readonly triggerType: string;
  readonly receivedDate: number;
}
const historyLength = 60;
/** The last cards of all albums, the newest first, and how many of them the player has not looked up. */
export const cardHistoryOf = keeps('cardHistory', () => ({ cards: [] as HistoryEntry[], unseen: 0 }));
function note(player: Player, card: KnownCard, triggerType: string): void {
  const history = cardHistoryOf(player);
  const { id, albumId } = card;
  const cardId = card.isShiny && hasShinyVersion(card) ? id + shinyVersion : id;
  history.cards = [{ cardId, albumId, triggerType, receivedDate: clock.now() }, ...history.cards].slice(0, historyLength);
  history.unseen = Math.min(history.unseen + 1, historyLength);
}

/** Free games of the album's own machine that each ace brings. */
const spinsOfAce = 5;
export const AceSpinsGiven = serverEvent<{ readonly spins: number; readonly albumId: number }>();

/** All cards of one gift or pack are in the album. */
export const CardsGiven = serverEvent<{ readonly albumId: number; readonly iteration: number }>();
export const StickerGiven = serverEvent<{ readonly albumId: number; readonly cardId: number }>();
/** The player has found a card of the clan's set that they lacked. */
export const ClanCardFound = serverEvent<{ readonly cardId: number }>();
/** A card that shines, by the id of its shiny version. */
export const ShinyGiven = serverEvent<{ readonly albumId: number; readonly cardId: number }>();

/** Puts cards into the player's album. The last one of a set pays the set, once in a round, and so does the last of the album. */
export function giveCards(
  player: Player,
  cards: readonly KnownCard[],
  about: Partial<Receipt> & { readonly triggerType: string },
): Receipt[] {
  const receipts = cards.map((card) => {
    const { id, albumId, setId } = card;
    note(player, card, about.triggerType);
    if (card.type === 'ACE') raise(player, AceSpinsGiven, { spins: spinsOfAce, albumId });
    if (card.type === 'STICKER' || card.type === 'GOLD_STICKER') raise(player, StickerGiven, { albumId, cardId: id });
    const round = roundOf(player, albumId);
    const held = (round.cards[id] ??= { count: 0, isNew: false });
    if (held.count === 0 && setId === clanSetOf(albumId) && about.triggerType !== fromClan) raise(player, ClanCardFound, { cardId: id });
    held.isNew ||= held.count === 0;
    held.count++;
    const isShiny = card.isShiny && hasShinyVersion(card);
    if (isShiny) held.shiny = (held.shiny ?? 0) + 1;
    if (isShiny || card.type === 'SHINY') raise(player, ShinyGiven, { albumId, cardId: isShiny ? id + shinyVersion : id });
    const all = cardsIn(albumId);
    const hasAll = (some: readonly KnownCard[]) => some.every((card) => round.cards[card.id]);
    const ofSet = all.filter((card) => card.setId === setId);
    const finishesSet = !round.paid.includes(setId) && hasAll(ofSet);
    const finishesAlbum = !round.isComplete && hasAll(all);
    if (finishesSet) round.paid.push(setId);
    const foilPrize = foilPrizeOfSet(player, albumId, (setId % 100) - 1);
    const isOnFoil = ofSet.every((one) => !hasShinyVersion(one) || round.cards[one.id]?.shiny);
    const isDue = ![round.paidOnFoil, round.lockedFoilSets].some((sets) => sets?.includes(setId));
    const shines = foilPrize > 0 && isOnFoil && round.paid.includes(setId) && isDue;
    if (shines) (round.paidOnFoil ??= []).push(setId);
    if (finishesSet || shines) {
      const [coins, ...others] = setPrize(player, albumId, (setId % 100) - 1);
      const plain = finishesSet ? getCoinsAmount([coins!]) : 0;
      const prize = [item(SkuId.COINS, plain + (shines ? foilPrize : 0)), ...(finishesSet ? others : [])];
      pay(player, albumId, prize, { collectiblesSetId: setId });
    }
    if (finishesAlbum) {
      round.isComplete = true;
      pay(player, albumId, albumPrize(player, albumId), { milestoneId: '1' });
    }
    const hasAllFoil = all.every((one) => !hasShinyVersion(one) || round.cards[one.id]?.shiny);
    const evolves = albumId !== oldAlbum && hasAllFoil && round.isComplete && !finishesAlbum && !round.isEvolved;
    if (evolves) {
      round.isEvolved = true;
      pay(player, albumId, evolutionPrize(player, albumId), { milestoneId: '2' });
    }
    openShinySet(player, albumId, round, card.type === 'SHINY');
    return {
      packageId: '',
      packagePresentationType: '',
      tags: [],
      ...about,
      cardId: isShiny ? id + shinyVersion : id,
      totalCount: held.count,
      albumId,
      albumIteration: roundsOf(player, albumId).length,
      setId,
      completedSetMilestoneId: finishesSet || shines ? String(setId) : undefined,
      completedAlbumMilestoneId: finishesAlbum ? '1' : evolves ? '2' : undefined,
    };
  });
  for (const albumId of new Set(cards.map((card) => card.albumId)))
    raise(player, CardsGiven, { albumId, iteration: roundsOf(player, albumId).length });
  return receipts;
}

export function lockFoil(player: Player, setId: number): void {
  roundOf(player, currentAlbum()).lockedFoilSets = [setId];
}

/** Cards of the clan's set that somebody else has found for the player. */
export function giveClanCards(player: Player, cards: readonly KnownCard[], finder: number): void {
  giveCards(player, cards, { triggerType: fromClan });
  for (const { id, albumId } of cards) roundOf(player, albumId).cards[id]!.from ??= finder;
}

/** How many different ones they have in a round. */
export const uniqueCards = (player: Player, albumId: number, iteration = -1): number => collected(roundOf(player, albumId, iteration));

/** All that can be had in the round that they collect; of some there is a version on foil. */
export const openCards = (player: Player, albumId: number): (KnownCard & { readonly foilId: number | undefined })[] =>
  cardsIn(albumId)
    .filter(({ type }) => type !== 'SHINY' || roundOf(player, albumId).isShinyOpen)
    .map((card) => ({ ...card, foilId: hasShinyVersion(card) ? card.id + shinyVersion : undefined }));

/** How many copies the player has in the round that they collect. */
export const countOf = (player: Player, id: number): number => roundOf(player, cardWith(id).albumId).cards[id]?.count ?? 0;
/** The rarest ones, and those that shine, stay with who has found them. */
export const isTraded = ({ rareness, type }: Pick<KnownCard, 'rareness' | 'type'>): boolean => rareness < 5 && type !== 'SHINY';

/** Cards that come by themselves are told at once. Albums of the first generation know them by their ids alone. */
export function sendCards(player: Player, cards: readonly KnownCard[], triggerType: string): void {
  const receipts = giveCards(player, cards, { triggerType });
  for (const isOld of [true, false]) {
    const some = receipts.filter(({ albumId }) => (albumId === oldAlbum) === isOld);
    if (some.length === 0) continue;
    const affectedAlbums = [...new Set(some.map(({ albumId }) => albumId))];
    const told = isOld ? some.map(({ cardId }) => cardId) : some;
    const spins = spinsOfAce * cards.filter(({ albumId, type }) => (albumId === oldAlbum) === isOld && type === 'ACE').length;
    tell(player, CardsReceived, { affectedAlbums, triggerType, cardPayload: { cards: told as Receipt[] }, spins });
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
    const card = (chance.chance(1 / 3) ? chance.pick(missing) : undefined) ?? chance.pick(fitting)!;
    return { ...card, isShiny: chance.chance(1 / 8) };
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
grants(SkuId.CARD_PACKAGE, (player, { packageId }) =>
  givePackage(player, String(packageId) in packageKinds ? (packageId as PackageKind) : 'BRONZE', 'REWARD'),
);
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

const levelsForChoice = 25;
const choicesOf = keeps('packChoices', () => ({ open: [] as string[], soFar: 0 }));
/** The player may choose one of three packs for the old album. */
export const giveChoice = (player: Player): number => choicesOf(player).open.push(String(++choicesOf(player).soFar));

hears(LevelledUp, (player, { level }) => {
  if (level > firstLevel && level % levelsForChoice === 0) giveChoice(player);
  if (level === firstLevel) for (const kind of ['BRONZE', 'SILVER', 'GOLD'] as const) givePackage(player, kind, 'WELCOME');
  else if (level > firstLevel) givePackage(player, level % 10 === 0 ? 'GOLD' : level % 5 === 0 ? 'SILVER' : 'BRONZE', 'LEVEL_UP');
});
/** One for each day on which they play. */
hears(LoggedIn, (player) => {
  const albums = albumsOf(player);
  if (player.level < firstLevel || clock.now() < albums.freePackageAt) return;
  albums.freePackageAt = clock.now() + days(1);
  givePackage(player, chance.chance(0.3) ? 'SHINY' : 'SILVER', 'DAILY');
});
/** Apart from the albums, which would be looked through after each spin. */
const spinsOf = keeps('spinsForCards', () => ({ count: 0 }));
hears(Spun, (player, { kind }) => {
  if (kind !== 'spin' || player.level < firstLevel || ++spinsOf(player).count % spinsForCards !== 0) return;
  const cards = drawCards(player, currentAlbum(), 2);
  const held = roundOf(player, currentAlbum()).cards;
  if (cards.some(({ id, isShiny }) => !held[id] || isShiny)) return sendCards(player, cards, 'SPIN');
  const receipts = giveCards(player, cards, { triggerType: 'SPIN' });
  const AffectedCards = receipts.map(({ cardId: CardId }, i) => ({ CardId, CardType: cards[i]!.type, Count: 1, IsNew: false }));
  tell(player, CardNotification, { TriggerType: 'SPIN', AffectedCards });
});

// --- spare copies, and rounds ---------------------------------------------------------------------------------------

const roundsOfAlbum = 3;
export const seasonEnd = (): number => seasonAt(season).endsAt;
/** Whether the newest round is full, and which one would be next. */
export function roundsLeft(
  player: Player,
  albumId: number,
): { readonly current: number; readonly isFull: boolean; readonly next: number | undefined } {
  const rounds = roundsOf(player, known(albumId));
  return { current: rounds.length, isFull: rounds.at(-1)!.isComplete, next: rounds.length < roundsOfAlbum ? rounds.length + 1 : undefined };
}
export const startRound = (player: Player, albumId: number): number => roundsOf(player, albumId).push(newRound());

/** What the player has more than once in the newest round. */
export function spareCopies(player: Player, albumId: number): { readonly id: number; readonly rareness: number; readonly count: number }[] {
  const { cards } = roundOf(player, known(albumId));
  return cardsIn(albumId).flatMap(({ id, rareness }) => {
    const count = (cards[id]?.count ?? 0) - 1;
    return count > 0 ? { id, rareness, count } : [];
  });
}
/** Takes spare copies, all that are named or none: nobody loses the last one. */
export function takeCopies(player: Player, albumId: number, wanted: readonly { readonly id: number; readonly count: number }[]) {
  const spares = new Map(spareCopies(player, albumId).map((one) => [one.id, one]));
  const asked = new Map<number, number>();
  for (const { id, count } of wanted) asked.set(id, (asked.get(id) ?? 0) + (count > 0 ? count : NaN));
  const taken = [...asked].map(([id, count]) => {
    const spare = spares.get(id);
    return spare && count <= spare.count ? { ...spare, count } : refuse(409, `The player has no ${count} spare copies of card ${id}.`);
  });
  const { cards } = roundOf(player, albumId);
  for (const { id, count } of taken) cards[id]!.count -= count;
  return taken;
}

/** The three wheels that spare cards turn, and what special cards are worth there. */
export function craftingOffer(player: Player, albumId: number): Sent<CraftingWheels> {
  const stake = stakeOf(player, known(albumId));
  const isFull = roundOf(player, albumId).isComplete;
  return {
    wheels: [25, 75, 180].map((starsCount, id) => ({
      id,
      starsCount,
      maxWin: stake * [3, 12, 40][id]!,
      cardsAvailable: id > 0,
      isWildAvailable: id === 2,
      isChoosePackageAvailable: id === 2,
      amountChoosePackageWedges: id === 2 ? 3 : 0,
      finishedAlbumBenefitPercent: isFull ? 25 : 0,
    })),
    startTimestampUtc: 0,
    cardBenefits: cardsIn(albumId)
      .filter(({ type }) => type === 'GOLD' || type === 'SHINY')
      .map(({ id, rareness }) => ({ cardId: id, rareness, percent: rareness * 2 })),
    cardRarenessTypeMultipliers: { ACE: 2, SHINY: 3 },
  };
}

// --- what the client asks -------------------------------------------------------------------------------------------

const collected = (round: Round) => Object.keys(round.cards).length;

function infoOf(player: Player, albumId: number): Sent<AlbumData> {
  const rounds = roundsOf(player, albumId);
  const isCurrent = albumId === currentAlbum();
  return {
    id: albumId,
    iteration: rounds.length,
    state: isCurrent ? ['STARTED', 'OPENED'] : albumId === upcomingAlbum() ? ['UPCOMING'] : ['STARTED'],
    millisecondsToClose: isCurrent ? seasonAt(season).endsAt - clock.now() : 0,
    uniqueCardsCollected: collected(rounds.at(-1)!),
    maxReachedIteration: rounds.length,
    maxIterationCount: roundsOfAlbum,
    completed: rounds.at(-1)!.isComplete,
    albumType: 'REGULAR',
    collectionId: albumId === oldAlbum ? 1 : 2,
    iterationStrategy: 'LIMITED',
    milestones: albumId === oldAlbum ? [{ id: '1' }] : [{ id: '1' }, { id: '2' }],
    totalCards: cardsIn(albumId).length,
  };
}
/** The old one, the current one, and those in which the player has cards. */
export const albumsWith = (player: Player): number[] =>
  [...new Set([oldAlbum, ...Object.keys(albumsOf(player).rounds).map(Number), currentAlbum()])].filter(
    (id) => id === oldAlbum || id === currentAlbum() || sum(roundsOf(player, id).map(collected)) > 0,
  );

export const albumsStandIn = {
  ...standIn(CollectiblesServer, {
    brief: (player) => ({ albums: [...albumsWith(player), upcomingAlbum()].map((id) => infoOf(player, id)) }),
    config: (player, { albumId, iteration }) => ({
      id: shown(albumId),
      iteration: iteration < 0 ? roundsOf(player, albumId).length : iteration,
      name: albumId === oldAlbum ? 'First Voyage' : seasonNames[seasonOf(albumId) % seasonNames.length]!,
      backgroundAndCoverUrl:
        albumId === oldAlbum ? 'GlimCards/Album_11/{0}' : `GlimCards/Covers/{0}-${seasonOf(albumId) % seasonNames.length}`,
      reward: getCoinsAmount(albumPrize(player, albumId)),
      bundleRewards: albumPrize(player, albumId).slice(1),
      evolutionRewards: albumId === oldAlbum ? [] : evolutionPrize(player, albumId),
      sets: setsIn(albumId).map((set, place) => {
        const { name, tale, cover, cards } = catalogue[set];
        return {
          id: setId(albumId, place),
          name,
          titleLogoUrl: '',
          backgroundUrl: '',
          imageUrl: pictureOf(set, cover),
          isBranded: albumId === oldAlbum && place > 1,
          brandedBadgeUrl: albumId === oldAlbum && place > 1 ? 'ui/shield' : '',
          setType: set === shinySet ? 'SHINY' : set === stickersIn(albumId) ? 'STICKERS' : set === clanSetIn(albumId) ? 'CLAN' : 'REGULAR',
          setBenefitPercent: benefitOf(albumId, place),
          reward: getCoinsAmount(setPrize(player, albumId, place)),
          bundleRewards: setPrize(player, albumId, place).slice(1),
          evolutionReward: foilPrizeOfSet(player, albumId, place),
          cards: Object.entries(cards).map(([icon, name], i) => ({
            id: cardId(albumId, place, i),
            type: typeOf(albumId, set, i),
            name,
            rareness: stars[i]!,
            imageUrl: pictureOf(set, icon),
            maskImageUrl: '',
            tradingChannels: isTraded({ rareness: stars[i]!, type: typeOf(albumId, set, i) }) ? ['FRIEND_GIFT', 'CLAN_WALL'] : [],
            didYouKnow: tale,
            frameColor: frames[(place + i) % frames.length]!,
            animationType: stars[i]! >= 4 ? 'GLEAM' : '',
            isEvolutionCard: cardId(albumId, place, i) === evolvingCard(albumId),
            isShinable: hasShinyVersion({ albumId, type: typeOf(albumId, set, i), rareness: stars[i]! }),
            howToGet:
              set === shinySet ? 'Comes in shiny packs.' : stars[i]! > 3 ? 'Comes in silver and gold packs.' : 'Comes in every pack.',
          })),
        };
      }),
    }),
    state(player, { albumId, iteration }) {
      const round = roundOf(player, shown(albumId), iteration);
      const evolving = evolvingCard(albumId);
      const cards = cardsIn(albumId).map((card) => {
        const { count = 0, isNew = false, shiny = 0, from } = round.cards[card.id] ?? {};
        const contributorIconUrl = (from !== undefined && personWith(from)?.avatar) || '';
        const shinyVersionInfo = hasShinyVersion(card) ? { id: card.id + shinyVersion, count: shiny } : undefined;
        const evolutionCardPartCount = card.id === evolving ? count : 0;
        return { id: card.id, count, isNew, shinyVersionInfo, externalCardType: '', evolutionCardPartCount, contributorIconUrl };
      });
      const shiny = cardsIn(albumId).find(({ type }) => type === 'SHINY');
      const lockedSets = shiny && !round.isShinyOpen ? [shiny.setId] : [];
      return { isFirstMilestoneCompleted: round.isComplete, cards, lockedSets, lockedFoilSets: round.lockedFoilSets ?? [] };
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
        takeCopies(player, card.albumId, [{ id, count }]);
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
        const { cardsCount, rareness } = packageKinds[id as PackageKind] ?? albumsOf(player).packages.find((one) => one.id === id) ?? {};
        if (!cardsCount) return [];
        const gold = rareness! >= 4 ? 1 : 0;
        const CardTypes = [{ Type: 'GOLD', Count: gold }, { Type: 'SIMPLE', Count: cardsCount - gold }].filter(({ Count }) => Count > 0); // prettier-ignore
        const told = { PackageId: id, Rareness: rareness, Count: 1, TotalCount: cardsCount, CardTypes };
        return { id, rewards: [item(SkuId.GLIM_CARDS, { totalCount: cardsCount, topCard: { count: 1, rareness }, package: told })] };
      }),
    }),
  }),
  ...standIn(CraftingServer, {
    wheels: (player, { albumId }) => craftingOffer(player, albumId),
    tradables: () => ({ albumsWithTradables: [oldAlbum] }),
    choosePackage: (player) => ({ games: choicesOf(player).open.map((gameId) => ({ gameId })) }),
    offeredPackages: (player, { gameId }) => ({
      packages: choicesOf(player).open.includes(gameId)
        ? ['winter', 'spring', 'summer'].map((season) => ({ packageId: season, prizeImageUrl: `GlimCards/SeasonPack/${season}` }))
        : [],
    }),
    choose(player, { gameId }) {
      const choices = choicesOf(player);
      if (!choices.open.includes(gameId)) return {};
      choices.open = choices.open.filter((other) => other !== gameId);
      sendCards(player, drawCards(player, oldAlbum, 4, 4), 'REWARD');
      return {};
    },
  }),
  ...standIn(AlbumCollectionServer, {
    // Also the one of the last season, whether or not the player has a card of it.
    archive: (player) => ({
      albums: [...new Set([...albumsWith(player), currentAlbum() - 1])]
        .filter((id) => id !== currentAlbum() && isKnown(id))
        .map((id) => infoOf(player, id)),
    }),
    collections: (player) => ({
      collections: { ...collections, 2: albumsWith(player).filter((id) => id !== oldAlbum) },
    }),
  }),
};

const withShinySet = () => {
  const shiny = cardsIn(currentAlbum()).filter(({ type }) => type === 'SHINY');
  return [{ name: `LimitedCards_${currentAlbum()}`, kind: 'OBJECT', data: { cardIds: shiny.map(({ id }) => id) } } as const];
};
const reasons = ['SPIN', 'MISSION', 'GIFTING', 'REWARD', 'LEVEL_UP', 'PURCHASE'];

operators({
  on: ['glimCardsAlbumGalleryV2', 'unlockShinySets'],
  config: { clan_album: { login_trigger_time: 4000 }, collectibles: { minimum_supported_album_with_completion_bonus: firstSeasonAlbum } },
  settings: {
    GLIM_CARDS: (player) => ({
      glimCardsAlbumSkins: albumsWith(player).map((albumId) => {
        const isOfSeason = albumId !== oldAlbum;
        return {
          albumId,
          isMilestonesProgressBarSupported: isOfSeason,
          isPossibleShinyCardIndicationEnabled: isOfSeason,
          isShinyCardInfoEnabled: isOfSeason,
          isEnhancementSupported: isOfSeason,
        };
      }),
    }),
  },
  messages: [
    {
      id: 'album-banner',
      priority: 1,
      url: 'ui/wheel',
      title: 'album_banner',
      data: { type: 'albumGalleryBanner', action: 'OPEN_WHEEL_OF_STARSV_2' },
    },
  ],
  assets: {
    collectibles_trigger_texts: reasons.map((reason) => text(reason, `cards_from_${reason}`)),
    collectibles_limited_cards: withShinySet,
  },
});
