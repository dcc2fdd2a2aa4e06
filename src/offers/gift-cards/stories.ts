import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { ExternalGiftCards } from './api.ts';
import { enterCode } from './code.ts';

const redeems = (GiftCardCode: string) => (host: Host) => host.ask(ExternalGiftCards.redeem, { GiftCardCode });

export default stories(
  { sees: 'giftCardValueTxt' },
  {
    collect: { opens: redeems('PAPER-BOAT') },
    expired: { opens: redeems('OLD-ANCHOR'), sees: 'bodyTxt', warns: /GenericErrorPopup/ },
    code: { opens: enterCode, sees: 'codeField' },
  },
);
