import type { BonusPopups } from '../../events.ts';
import { BonusHelpPopup } from '../../popups/popups.ts';

export default { help_page: BonusHelpPopup.with({ back: false }) } satisfies BonusPopups;
