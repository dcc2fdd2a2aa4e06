import type { Theme } from '../../../framework/look/theme.ts';

/** Sand, red cloth and a green oasis. */
export const desert: Theme = { light: '#f0a040', dark: '#8c3818', accent: '#12a08c', glow: '#fff4b8' };

export const logo = 'MapCraze/MissionItem/logo';

/** The room that the tiles of a map share. */
export const mapSize = [720, 500] as const;
/** How many direction reels the machine can open. */
export const mostReels = 5;
