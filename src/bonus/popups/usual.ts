import type { BonusPopups } from '../events.ts';
import { BonusEndPopup, BonusHelpPopup, BonusNoWinEndPopup } from './popups.ts';

/** For games without scenes of their own: `popups: () => import('…/popups/usual.ts')`. */
export default { end: BonusEndPopup, noWin: BonusNoWinEndPopup, help: BonusHelpPopup } satisfies BonusPopups;
