import { bigIcon } from '../../machine/reels/tiles.ts';

export const [wild, scatter] = [0, 1] as const;
/** Three high and two wide, it is one great planet. Its single cells may be named by the other icon. */
export const planet = 3;
export const wholePlanet = bigIcon(planet, 3, { reels: 2, substitute: 13, onlyWhole: true });
export const planetReels = [1, 2] as const;
export const note = 12;
/** Where each cell turns by itself. */
export const page = 1;
