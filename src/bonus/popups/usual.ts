import type { BonusPopups } from '../events.ts';
import { BonusEndPopup, BonusNoWinEndPopup } from './popups.ts';

/** For games without scenes of their own: `popups: () => import('…/popups/usual.ts')`. */
export default { end: BonusEndPopup, noWin: BonusNoWinEndPopup } satisfies BonusPopups;
