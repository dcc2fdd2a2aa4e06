/** The albums of each season, their sets and cards. */

import { range } from '../../../runtime/numbers.ts';
import { asker } from '../../../stand-in/asker.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { german, germanTexts } from './catalogue.de.stand-in.ts';
import { catalogue, type CardSet, type SetName, setNames, shinySet, stars } from './catalogue.stand-in.ts';
import type { CardType } from './server.ts';

export const firstSeasonAlbum = 50;
export const season = { days: 56 };
const seasonNames = ['Harbour Nights', 'The Long Summer', 'Lanterns', 'Salt and Sugar', 'Far Shores'];
/** From before the seasons. */
export const oldAlbum = 11;
/** Of the pictures that each season's album has in turn. */
export const coverOf = (albumId: number): number => seasonOf(albumId) % seasonNames.length;

const isGerman = () => asker().language === 'de';
export const inTheirLanguage = (text: string): string => (isGerman() && germanTexts[text]) || text;
export const albumName = (albumId: number): string =>
  inTheirLanguage(albumId === oldAlbum ? 'First Voyage' : seasonNames[coverOf(albumId)]!);
/** A set with its names in the player's language. */
export const printed = (set: SetName): CardSet => (isGerman() ? { ...catalogue[set], ...german[set] } : catalogue[set]);
export const collections = { 1: [oldAlbum], 2: [] as number[] };

const ordinarySets = setNames.filter((name) => name !== shinySet);
export const currentAlbum = (): number => firstSeasonAlbum + seasonAt(season).id;
export const seasonOf = (albumId: number) => albumId - firstSeasonAlbum;
export const setsIn = (albumId: number): SetName[] =>
  albumId === oldAlbum
    ? ['Vault', 'Bakery', 'Garden', 'Band', 'Legends']
    : [...range(9).map((i) => ordinarySets[(seasonOf(albumId) * 4 + i) % ordinarySets.length]!), shinySet];
/** In the newer albums, the best card of every third set is an ace. */
const bestCard = (set: SetName): CardType => (setNames.indexOf(set) % 3 === 0 ? 'ACE' : 'GOLD');
/** One set of each newer album is printed on stickers: the first ordinary one without an ace. */
export const stickersIn = (albumId: number): SetName | undefined =>
  albumId === oldAlbum ? undefined : setsIn(albumId).find((set) => set !== shinySet && bestCard(set) !== 'ACE');
/** And the last ordinary one belongs to the clan. */
export const clanSetIn = (albumId: number): SetName | undefined =>
  albumId === oldAlbum ? undefined : setsIn(albumId).findLast((set) => set !== shinySet && set !== stickersIn(albumId));
export const typeOf = (albumId: number, set: SetName, place: number): CardType =>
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
/** It has the id of a place that no set has. */
export const shinyVersion = 50;

export interface KnownCard {
  readonly id: number;
  readonly albumId: number;
  readonly setId: number;
  readonly type: CardType;
  readonly rareness: number;
  /** This copy of it is on foil. */
  readonly isShiny?: boolean;
}
export const setId = (albumId: number, place: number) => albumId * 100 + place + 1;
export const cardId = (albumId: number, set: number, place: number) => setId(albumId, set) * 100 + place + 1;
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
export const isKnown = (albumId: number) => albumId === oldAlbum || (albumId >= firstSeasonAlbum && albumId <= currentAlbum());
export const known = (albumId: number) => (isKnown(albumId) ? albumId : refuse(404, `There is no album ${albumId}.`));
/** Of the next season the player sees the cover. */
export const upcomingAlbum = () => currentAlbum() + 1;
export const shown = (albumId: number) => (albumId === upcomingAlbum() ? albumId : known(albumId));
/** The rarest ones, and those that shine, stay with who has found them. */
export const isTraded = ({ rareness, type }: Pick<KnownCard, 'rareness' | 'type'>): boolean => rareness < 5 && type !== 'SHINY';
export const seasonEnd = (): number => seasonAt(season).endsAt;
