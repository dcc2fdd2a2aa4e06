import { jackpotOf } from './jackpots.ts';
import type { IconOverlay } from './overlays.ts';

/** The logo of the machine collection gives way to everything that says more. */
export const gameCrazeOverlay: IconOverlay<'GameCrazeLogo'> = {
  name: 'GameCrazeLogoOverlay',
  needs: ['GameCrazeLogo'],
  initialize: ({ GameCrazeLogo: logo }, host) => ({
    update: (game) => (logo.visible = game.isGameCrazeEnabled && !jackpotOf(host, game) && !game.isComingSoon && !game.isMaintenance),
    reset: () => (logo.visible = false),
  }),
};
