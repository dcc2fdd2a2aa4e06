import { coinGrabTypes } from '../../machine/kit/coin-grab-types.ts';
import { coinShow } from '../../machine/kit/coin-show.ts';

/** The gong calls the coins to two temples, or to three. */
export const temples = coinGrabTypes({
  multiCoinGrabRespin: [1],
  superMultiCoinGrabRespin: [2],
  boards: { MULTI_COIN_GRAB: 2, SUPER_MULTI_COIN_GRAB: 3 },
});

/** Links of a chain above the reels, one for each coin of a full board. */
export const links = 15;
export const { show: gongShow, chainOfBoard } = coinShow({
  channel: 'bronzeCGAnimation',
  announcer: ['gong', 'strike'],
  links: 'chain',
  count: links,
});
