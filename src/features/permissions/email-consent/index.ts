import { attachLink, Links } from '../../../framework/app/links.ts';
import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { button, closes } from '../../../framework/views/view.ts';
import { Arrival } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { showEmailReminder } from './reminder.ts';
import { EmailConsentServer } from './server.ts';

export const EmailConsentPopup = popup(
  'EmailConsent/sceneEmailConsent@.object',
  { yes: closes('yesBtn', 'YES'), no: closes('noBtn', 'NO'), close: closes('closeBtn', 'CLOSE'), privacy: button('privacyBtn') },
  (view, privacyPolicy: string, host) => void attachLink(host, view.privacy.tapped, () => privacyPolicy),
);
EmailConsentPopup.example = '';

/** Who only closes the popup has not answered, and is asked in their next session. */
async function askForConsent(host: Host): Promise<void> {
  if (!(await host.ask(EmailConsentServer.state)).shouldAsk) return;
  await interrupt(host, { rank: 'offer' }, async (me) => {
    const chosen = await me.show(EmailConsentPopup, me.get(Links).LINKS_PRIVACY_POLICY.toLowerCase());
    if (chosen === 'YES' || chosen === 'NO') await busy(me, (one) => one.ask(EmailConsentServer.answer, { isGiven: chosen === 'YES' }));
  });
}

export default feature({ always: [askForConsent, answer(Arrival, { showEmailReminder })] });
