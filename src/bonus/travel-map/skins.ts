import { ticketType, ticketTypes } from '../games/pizza-cards/types.ts';
import { presentsType } from '../games/presents/types.ts';

/** Into how many parts a way is divided: so many full progress bars lead from one location to the next. */
export const wayLength = 2;
export const ticketCount = 5;

/** Art numbers of the two ends. Each location has two ways that begin there. */
type Way = readonly [from: number, to: number];
export const ways: readonly Way[] = [0, 1, 2, 3, 4].flatMap((from): Way[] => [
  [from, (from + 1) % 5],
  [from, (from + 2) % 5],
]);

interface Editions {
  readonly own: string;
  readonly quest: string;
}

/** A machine's travel map: its look and its games. */
export interface Skin {
  /** The machine, and its quest edition. */
  readonly skinIds: readonly [own: number, quest: number];
  readonly scene: string;
  /** In the order of their art numbers. */
  readonly locations: readonly string[];
  /** The bonus games that ways lead to, by edition: on short ways and on long ones. */
  readonly gameTypes: { readonly short: Editions; readonly long: Editions };
  /** Those that are the map's wheel, which may win a lift. */
  readonly wheelTypes: readonly string[];
  /** After one of these, the player is told of the jackpot. */
  readonly jackpotTooltipTypes: readonly string[];
}

export const skins: readonly Skin[] = [
  {
    skinIds: [444, 11444],
    scene: 'ProgressMapsModule/progressMap_1/scene@.object',
    locations: ['STATION', 'FAIR', 'FOUNTAIN', 'HOTEL', 'STADIUM'],
    gameTypes: { short: presentsType, long: presentsType },
    wheelTypes: [],
    jackpotTooltipTypes: [presentsType.own],
  },
  {
    skinIds: [507, 11507],
    scene: 'ProgressMapsModule/progressMap_5/scene@.object',
    locations: ['HARBOUR', 'CASTLE', 'VOLCANO', 'IDOL', 'PALMS'],
    gameTypes: { short: ticketType, long: presentsType },
    wheelTypes: ticketTypes,
    jackpotTooltipTypes: Object.values(presentsType),
  },
];

export const skinOf = (id: number): Skin | undefined => skins.find(({ skinIds }) => skinIds.includes(id));
export const gameTypeOf = ({ gameTypes, skinIds }: Skin, id: number, [from, to]: Way): string => {
  const { own, quest } = to === (from + 1) % 5 ? gameTypes.short : gameTypes.long;
  return id === skinIds[1] ? quest : own;
};
