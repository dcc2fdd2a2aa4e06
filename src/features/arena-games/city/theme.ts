import type { Theme } from '../../../framework/look/theme.ts';

/** A town by night, and the warm light of its windows. */
export const nightTown: Theme = { light: '#3c5cc0', dark: '#0c1440', accent: '#f08a14', glow: '#ffd870' };

/** What stands in each district, from the first building to the last. Each comes in the colours of three designs. */
export const buildings = {
  COINS: ['convenience-store', 'department-store', 'bank', 'hotel', 'stadium'],
  GEMS: ['house', 'church', 'classical-building', 'mosque', 'castle'],
  CARDS: ['circus-tent', 'carousel-horse', 'ferris-wheel', 'roller-coaster', 'tokyo-tower'],
} as const;
/** The districts that this game has names and pictures for; a city may have others. */
export type OwnDistrict = keyof typeof buildings;
export const ownDistricts = Object.keys(buildings) as OwnDistrict[];
/** Whose pictures a district has: its own, or those of the first. */
export const lookOf = (type: string): OwnDistrict => ownDistricts.find((own) => own === type) ?? ownDistricts[0]!;
export const skins = ['classic', 'garden', 'neon'] as const;
export type Skin = (typeof skins)[number];
export const buildingsInDistrict = 5;

/** The name of a building's picture in the season's asset. */
export const buildingImage = (type: string, id: number, skin: string): string => `${type.toLowerCase()}_${id}_${skin || skins[0]}`;
export const stationImage = (type: string): string => `${type.toLowerCase()}_powerStation`;
