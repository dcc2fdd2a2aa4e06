import type { Spin } from '../../machine/answer.ts';

/** The reels of the coin grabs, beside those of the game. */
export const [REEL_ENGINE_CG_FIRST, REEL_ENGINE_CG_SECOND] = [1, 2];

/** How many arrays of reels a coin grab turns, and whether its coins may carry jackpots. */
export const coinGrabModes = ['ONE_ARRAY_REGULAR', 'ONE_ARRAY_JACKPOT', 'TWO_ARRAY_REGULAR', 'TWO_ARRAY_JACKPOT'] as const;
export type CoinGrabMode = (typeof coinGrabModes)[number] | 'NO_CG_MODE';

export const isTwoArrayCoinGrabMode = (mode: CoinGrabMode): boolean => mode.startsWith('TWO_ARRAY');
export const isJackpotCoinGrabMode = (mode: CoinGrabMode): boolean => mode.endsWith('JACKPOT');
export const reelEnginesOf = (mode: CoinGrabMode): readonly number[] =>
  isTwoArrayCoinGrabMode(mode) ? [REEL_ENGINE_CG_FIRST, REEL_ENGINE_CG_SECOND] : [REEL_ENGINE_CG_FIRST];

/** As the server calls it. */
export const nameOfMode = (mode: CoinGrabMode): string => (mode === 'NO_CG_MODE' ? mode : `MODE_${mode}`);
export const coinGrabModeOf = ({ featureMode }: Pick<Spin, 'featureMode'>): CoinGrabMode =>
  coinGrabModes.find((mode) => featureMode.toUpperCase().endsWith(mode)) ?? coinGrabModes[0];

export const startPopupOf = (mode: CoinGrabMode): string => `slot/coinGrab/popups/start_${mode.toLowerCase()}@.object`;
