import { coinGrabTypes } from '../../machine/kit/coin-grab-types.ts';
import { coinShow } from '../../machine/kit/coin-show.ts';

/** The coins move up to one roof, or to two. */
export const roofs = coinGrabTypes({
  multiCoinGrabRespin: [1],
  superMultiCoinGrabRespin: [2],
  boards: { MULTI_COIN_GRAB: 1, SUPER_MULTI_COIN_GRAB: 2 },
});

/** Lamps on a line above the reels: one for each coin of a full roof. */
export const lamps = 15;
/** A saxophone calls for the coin grab. */
export const { show: rooftopShow, chainOfBoard: lampsOfRoof } = coinShow({
  channel: 'rooftopCGAnimation',
  announcer: ['saxophone', 'riff'],
  links: 'lamp',
  count: lamps,
});
