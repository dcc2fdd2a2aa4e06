import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { openPanel } from './index.ts';
import { PersonalOfferFacelift } from './personal-offer-facelift.ts';

const panel = (host: Host) => openPanel(host, host);

export default stories(
  { given: (player) => switchFor(player, { [segments.SCF]: true }) },
  {
    panel: { opens: panel, sees: 'itemBtn' },
    'popup tests': { opens: panel, taps: ['//itemBtn[.//itemTxt[@text = "Show a popup"]]'], sees: 'itemBtn' },
    'personal offer': { opens: (host) => host.show(PersonalOfferFacelift, PersonalOfferFacelift.example!), sees: 'takeBtn' },
  },
);
