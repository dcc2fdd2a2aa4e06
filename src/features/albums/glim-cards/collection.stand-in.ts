/** Every card that a player has ever got, and what finished sets and albums pay. */

import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { raise, serverEvent } from '../../../stand-in/events.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { getCoinsAmount } from '../../../store/rewards/api.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { pictureOf, shinySet } from './catalogue.stand-in.ts';
import {
  oldAlbum,
  currentAlbum,
  setsIn,
  hasShinyVersion,
  shinyVersion,
  type KnownCard,
  setId,
  clanSetOf,
  cardsIn,
  cardWith,
  known,
  printed,
  upcomingAlbum,
} from './seasons.stand-in.ts';
import { CardsReceived, type Package, type Receipt, ShinySetsUnlocked } from './server.ts';

/** Why cards come that another member of the clan has found. */
const fromClan = 'CLAN';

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
export const roundsOf = (player: Player, albumId: number) => (albumsOf(player).rounds[albumId] ??= [newRound()]);
/** The newest one is -1. */
export function roundOf(player: Player, albumId: number, iteration = -1): Round {
  const rounds = roundsOf(player, albumId);
  return rounds.at(iteration < 0 ? -1 : iteration - 1) ?? refuse(404, `There is no round ${iteration} of album ${albumId}.`);
}

export function stakeOf(player: Player, albumId: number): number {
  const { stakes } = albumsOf(player);
  const stake = stakes[albumId] ?? Math.round(coinsFor(player, 0.4) / 1000) * 1000;
  if (albumId !== upcomingAlbum()) stakes[albumId] = stake;
  return stake;
}
/** By so many percent some sets of the old album pay more than others. */
export const benefitOf = (albumId: number, place: number): number => (albumId === oldAlbum && place % 2 === 1 ? 25 : 0);
export const setPrize = (player: Player, albumId: number, place: number): Item[] => [
  item(SkuId.COINS, Math.round(stakeOf(player, albumId) * (2 + place) * (1 + benefitOf(albumId, place) / 100))),
  ...(albumId === oldAlbum ? [] : place === 9 ? [item(SkuId.GEMS, 150)] : place % 3 === 2 ? [item(SkuId.CARD_PACK, 1)] : []),
];
export const albumPrize = (player: Player, albumId: number): Item[] => [
  item(SkuId.COINS, stakeOf(player, albumId) * 60),
  ...(albumId === oldAlbum ? [] : [item(SkuId.GEMS, 500)]),
];

/** For having all cards of a set on foil that come so. */
export const foilPrizeOfSet = (player: Player, albumId: number, place: number): number =>
  cardsIn(albumId).some((card) => card.setId === setId(albumId, place) && hasShinyVersion(card))
    ? stakeOf(player, albumId) * (3 + place)
    : 0;
/** The same in the whole album. */
export const evolutionPrize = (player: Player, albumId: number): Item[] => [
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
  const { name, cover } = printed(shinySet);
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

export const roundsOfAlbum = 3;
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

export const collected = (round: Round) => Object.keys(round.cards).length;
/** The old one, the current one, and those in which the player has cards. */
export const albumsWith = (player: Player): number[] =>
  [...new Set([oldAlbum, ...Object.keys(albumsOf(player).rounds).map(Number), currentAlbum()])].filter(
    (id) => id === oldAlbum || id === currentAlbum() || sum(roundsOf(player, id).map(collected)) > 0,
  );
