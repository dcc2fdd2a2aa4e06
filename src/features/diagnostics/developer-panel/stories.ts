import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { openPanel } from './index.ts';
import { PersonalOfferFacelift } from './personal-offer-facelift.ts';

export default stories(
  { given: (player) => switchFor(player, { [segments.SCF]: true }) },
  {
    panel: { opens: openPanel, sees: 'itemBtn' },
    'popup tests': { opens: openPanel, taps: ['//itemBtn[.//itemTxt[@text = "Show a popup"]]'], sees: 'itemBtn' },
    'personal offer': { opens: (host) => host.show(PersonalOfferFacelift, PersonalOfferFacelift.example!), sees: 'takeBtn' },
  },
);
