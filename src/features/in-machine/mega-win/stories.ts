import { showInLandscape } from '../../../lobby/configuration/api.ts';
import { stories } from '../../../stand-in/story.ts';
import { MegaWinPopup } from './popup.ts';

export default stories(
  {},
  { phone: { opens: (host) => showInLandscape(host, MegaWinPopup, 84_250_000), sees: 'megaWinTxt', closes: ['closeBtn'] } },
);
