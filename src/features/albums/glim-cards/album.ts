/** What an album looks like to the game: what the operators have drawn, and what the player has of it. */

import { clock } from '../../../runtime/clock.ts';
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

export type Card = SetConfig['cards'][number] & {
  readonly albumId: number;
  readonly setId: number;
  readonly count: number;
  readonly isNew: boolean;
  readonly isAvailable: boolean;
};
export type CardSet = Omit<SetConfig, 'cards'> & {
  readonly albumId: number;
  readonly cards: readonly Card[];
  readonly cardsAvailableCount: number;
  readonly isFinished: boolean;
};
export type Album = Omit<AlbumConfig, 'sets'> & {
  readonly sets: readonly CardSet[];
  readonly isFirstMilestoneCompleted: boolean;
};

export function albumOf({ sets, ...config }: AlbumConfig, { cards: held, isFirstMilestoneCompleted }: AlbumState): Album {
  const heldById = new Map(held.map((card) => [card.id, card]));
  const setOf = (set: SetConfig): CardSet => {
    const cards = set.cards.map((card): Card => {
      const { count = 0, isNew = false } = heldById.get(card.id) ?? {};
      return { ...card, albumId: config.id, setId: set.id, count, isNew: isNew && count > 0, isAvailable: count > 0 };
    });
    const cardsAvailableCount = cards.filter(({ isAvailable }) => isAvailable).length;
    return { ...set, albumId: config.id, cards, cardsAvailableCount, isFinished: cardsAvailableCount === cards.length };
  };
  return { ...config, sets: sets.map(setOf), isFirstMilestoneCompleted };
}

export const cardsOf = ({ sets }: Pick<Album, 'sets'>): Card[] => sets.flatMap(({ cards }) => cards);
/** More than one copy: the others may be given away, asked for, or turned into something else. */
export const sparesOf = ({ count }: Pick<Card, 'count'>): number => Math.max(0, count - 1);

/** The one that packs belong to now. */
export const activeAlbum = (albums: readonly AlbumInfo[]): AlbumInfo | undefined =>
  albums.filter(({ state }) => state === 'OPENED').sort((a, b) => b.id - a.id)[0];

/** In one collection are all albums of a kind. One that is listed twice belongs to the last. */
export const collectionOf = (collections: Readonly<Record<string, readonly number[]>>, albumId: number): number =>
  Number(Object.entries(collections).findLast(([, albums]) => albums.includes(albumId))?.[0] ?? -1);

/** Pictures of cards and covers come in two sizes; their address has a place for it. */
export const imageUrl = (template: string, size: 'small' | 'large'): string => template.replaceAll('{size}', size);
