import type { BonusPopups } from '../../events.ts';
import { BonusHelpPopup } from '../../popups/popups.ts';

export default { rules_info: BonusHelpPopup.with({ back: false }) } satisfies BonusPopups;
