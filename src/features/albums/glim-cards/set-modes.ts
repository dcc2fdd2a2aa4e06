/** The list of sets can show another side of the album: only the clan's sets, or how many cards are on foil. */

import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import type { Album, CardSet } from './album.ts';
import { isShiny } from './card-view.ts';

/** What the player has switched on. It stays so while they go from one album to the next. */
export interface AlbumToggles {
  readonly isClanSetFilterOn: boolean;
  readonly isEvolutionModeOn: boolean;
}
export const albumToggles = perSession(() => new Observable<AlbumToggles>({ isClanSetFilterOn: false, isEvolutionModeOn: false }));

export const isClanSet = ({ setType }: Pick<CardSet, 'setType'>): boolean => setType === 'CLAN';

/** What there is to switch in an album. */
export const togglesOf = (album: Album) => ({
  hasClanSets: album.sets.some(isClanSet),
  canEvolve: album.sets.some((set) => foilOf(set) !== undefined),
});

/** How many of its cards the player has on foil, of those that come so. Nothing for a set where none does. */
export function foilOf({ cards }: Pick<CardSet, 'cards'>): { readonly held: number; readonly all: number } | undefined {
  const foil = cards.filter(({ comesOnFoil }) => comesOnFoil);
  return foil.length > 0 ? { held: foil.filter(isShiny).length, all: foil.length } : undefined;
}

export type SetHeaderPanelMode = 'REGULAR' | 'CLAN' | 'EVOLUTION' | 'REGULAR_IN_CLAN_ALBUM' | 'REGULAR_IN_EVOLUTION_ALBUM';

/** What a set in the list tells of itself; the first that fits. */
export function headerPanelMode(
  set: Pick<CardSet, 'setType' | 'cards'>,
  { isClanSetFilterOn, isEvolutionModeOn }: AlbumToggles,
): SetHeaderPanelMode {
  if (isClanSetFilterOn) return 'CLAN';
  if (isEvolutionModeOn) return 'EVOLUTION';
  if (isClanSet(set)) return 'REGULAR_IN_CLAN_ALBUM';
  return (foilOf(set)?.held ?? 0) > 0 ? 'REGULAR_IN_EVOLUTION_ALBUM' : 'REGULAR';
}

export const setHeaders = [
  'Collecting',
  'ClansCompleted',
  'BrandedCompleted',
  'ShinyAllCompleted',
  'ShinyRegularCompleted',
  'RegularCompleted',
] as const;
type SetHeader = (typeof setHeaders)[number];

/** Coins that its cards on foil still bring. */
export function evolutionPrizeOf(set: Pick<CardSet, 'cards' | 'evolutionReward'>): number {
  const foil = foilOf(set);
  return foil && foil.held < foil.all ? set.evolutionReward : 0;
}

/** The head of a set's page; the first that fits. */
export function setHeader(set: Pick<CardSet, 'setType' | 'cards' | 'isBranded' | 'isFinished'>): SetHeader {
  if (!set.isFinished) return 'Collecting';
  if (isClanSet(set)) return 'ClansCompleted';
  if (set.isBranded) return 'BrandedCompleted';
  const foil = foilOf(set);
  if (foil) return foil.held === foil.all ? 'ShinyAllCompleted' : 'ShinyRegularCompleted';
  return 'RegularCompleted';
}
