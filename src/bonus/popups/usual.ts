import type { BonusPopups } from '../events.ts';
import { BonusEndPopup, BonusHelpPopup, BonusNoWinEndPopup } from './popups.ts';

/** In a running game the back button means the game, so only their own buttons close them. */
const withoutBack = { back: false };

/** For games without scenes of their own: `popups: () => import('…/popups/usual.ts')`. */
export default {
  end: BonusEndPopup.with(withoutBack),
  noWin: BonusNoWinEndPopup.with(withoutBack),
  help: BonusHelpPopup.with(withoutBack),
} satisfies BonusPopups;
