/** What an album looks like to the game: what the operators have drawn, and what the player has of it. */

import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import type { AlbumConfig, AlbumData, AlbumState, SetConfig } from './server.ts';

/** Albums below this id are of the first generation. */
export const minimumSupportedAlbum = 12;
export const isFirstGeneration = (albumId: number): boolean => albumId < minimumSupportedAlbum;

export type AlbumInfo = AlbumData & {
  readonly expireTime: number;
  readonly hasIterationsLimit: boolean;
  readonly isSupportedSecondMilestone: boolean;
};
export const albumInfoOf = (data: AlbumData): AlbumInfo => ({
  ...data,
  expireTime: clock.now() + data.millisecondsToClose,
  hasIterationsLimit: data.iterationStrategy !== 'UNLIMITED',
  isSupportedSecondMilestone: (data.milestones?.length ?? 0) > 1,
});

type Held = AlbumState['cards'][number];
export type Card = SetConfig['cards'][number] &
  Pick<Held, 'shinyVersionInfo' | 'externalCardType' | 'evolutionCardPartCount' | 'contributorIconUrl'> & {
    readonly albumId: number;
    readonly setId: number;
    readonly setType: SetConfig['setType'];
    readonly count: number;
    readonly isNew: boolean;
    readonly isAvailable: boolean;
    /** There are only so many of them, or only for a while. */
    readonly isLimited: boolean;
    /** It counts for the album's second milestone. */
    readonly comesOnFoil: boolean;
  };
export type CardSet = Omit<SetConfig, 'cards'> & {
  readonly albumId: number;
  readonly cards: readonly Card[];
  readonly cardsAvailableCount: number;
  readonly isFinished: boolean;
  readonly isLocked: boolean;
  /** Its cards on foil take part later. */
  readonly isFoilLocked: boolean;
};
export type Album = Omit<AlbumConfig, 'sets'> & {
  readonly sets: readonly CardSet[];
  readonly isFirstMilestoneCompleted: boolean;
};

export function albumOf(
  { sets, ...config }: AlbumConfig,
  { cards: heldCards, isFirstMilestoneCompleted, lockedSets, lockedFoilSets }: AlbumState,
  limitedCards: readonly number[] = [],
  hasSecondMilestone = false,
): Album {
  const namesFoil = sets.some((set) => set.cards.some(({ isShinable }) => isShinable));
  const comesOnFoil = ({ isShinable, type }: SetConfig['cards'][number]) =>
    hasSecondMilestone && (namesFoil ? isShinable : type !== 'SHINY');
  const heldById = new Map(heldCards.map((card) => [card.id, card]));
  const setOf = (set: SetConfig): CardSet => {
    const { id: setId, setType } = set;
    const cards = set.cards.map((card): Card => {
      const held = heldById.get(card.id);
      const { count = 0, isNew = false, shinyVersionInfo, externalCardType = '' } = held ?? {};
      const isAvailable = count > 0;
      const isLimited = limitedCards.includes(card.id);
      return {
        ...card,
        albumId: config.id,
        setId,
        setType,
        count,
        isNew: isNew && isAvailable,
        isAvailable,
        isLimited,
        comesOnFoil: comesOnFoil(card),
        shinyVersionInfo,
        externalCardType,
        evolutionCardPartCount: held?.evolutionCardPartCount ?? 0,
        contributorIconUrl: held?.contributorIconUrl ?? '',
      };
    });
    const cardsAvailableCount = cards.filter(({ isAvailable }) => isAvailable).length;
    const isFinished = cardsAvailableCount === cards.length;
    const [isLocked, isFoilLocked] = [lockedSets.includes(setId), lockedFoilSets.includes(setId)];
    return { ...set, albumId: config.id, cards, cardsAvailableCount, isFinished, isLocked, isFoilLocked };
  };
  const filled = sets.map(setOf);
  return {
    ...config,
    sets: filled,
    isFirstMilestoneCompleted: isFirstMilestoneCompleted ?? (filled.length > 0 && filled.every(({ isFinished }) => isFinished)),
  };
}

export const cardsOf = ({ sets }: Pick<Album, 'sets'>): Card[] => sets.flatMap(({ cards }) => cards);
/** More than one copy: the others may be given away, asked for, or turned into something else. */
export const sparesOf = ({ count }: Pick<Card, 'count'>): number => Math.max(0, count - 1);
export const collectedIn = ({ sets }: Pick<Album, 'sets'>): number => sum(sets.map(({ cardsAvailableCount }) => cardsAvailableCount));

/** Finds cards by their ids. The shiny version of a card has an id of its own. */
export function cardIdMap(cards: readonly Card[]) {
  const regular = new Map(cards.map((card) => [card.id, card]));
  const shiny = new Map(cards.flatMap((card) => (card.shinyVersionInfo ? [[card.shinyVersionInfo.id, card] as const] : [])));
  return { regular, shiny };
}

type InState = Pick<AlbumInfo, 'state'>;
export const isOpened = ({ state }: InState): boolean => state.includes('OPENED');
/** The player sees its cover already. */
export const isUpcoming = ({ state }: InState): boolean => state.includes('UPCOMING');
/** Some stay open for ever. */
export const hasEnd = (album: AlbumInfo): boolean => !isUpcoming(album) && album.millisecondsToClose > 0;
/** Those that are open, or that have time left where the server calls none open. */
export function runningAlbums(albums: readonly AlbumInfo[]): AlbumInfo[] {
  const opened = albums.filter(isOpened);
  return opened.length > 0 ? opened : albums.filter(hasEnd);
}
/** The newest of them: packs belong to it now. */
export const activeAlbum = (albums: readonly AlbumInfo[]): AlbumInfo | undefined => runningAlbums(albums).sort((a, b) => b.id - a.id)[0];

/** In one collection are all albums of a kind. One that is listed twice belongs to the last. */
export const collectionOf = (collections: Readonly<Record<string, readonly number[]>>, albumId: number): number =>
  Number(Object.entries(collections).findLast(([, albums]) => albums.includes(albumId))?.[0] ?? -1);
