import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { button, closes, counted, field, holder, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { sendUserDetail } from '../../../store/requests/api.ts';
import { EmailConsentServer } from './server.ts';

/** Whether the server takes the address; another refusal than that of the address itself is a failure. */
async function isTaken(host: Host, email: string): Promise<boolean> {
  const { result } = await sendUserDetail(host, { email });
  if (result === 'NONE') throw new Error('The server has not kept the address, and nobody knows why.');
  return result === 'USER_DETAILS_VALID';
}

export const EmailReminderPopup = popup(
  'EmailConsent/sceneEmailReminder@.object',
  {
    popup: holder('emailReminder'),
    body: label('bodyTxt'),
    email: field('emailField'),
    rule: label('ruleTxt'),
    confirm: counted(button('confirmBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, known: string, host) => {
    stayAboveKeyboard(host, view.popup, view.email);
    view.email.hint = words(host, 'email_reminder_hint');
    view.email.text = known;
    if (!known) view.body.text = words(host, 'email_reminder_missing');
    host.on(view.email.changed, () => void (view.rule.text = ''));
    for (;;) {
      await host.choice({ entered: view.email.entered, tapped: view.confirm.tapped });
      const email = view.email.text.trim();
      const taken = email !== '' && (await busy(host, (me) => isTaken(me, email)));
      if (taken) return 'CONFIRMED' as const;
      if (taken === false) view.rule.text = words(host, 'email_reminder_rule');
    }
  },
);
EmailReminderPopup.example = '';

/** Players whose address is missing or old give it, or say that it is still right. The server knows when to ask them again. */
export async function showEmailReminder(host: Host, { isBackFromGame }: { isBackFromGame: boolean }): Promise<void> {
  const { isDue, email } = await host.ask(EmailConsentServer.reminder, { isBackFromGame });
  if (isDue) await interrupt(host, { rank: 'news' }, (me) => me.show(EmailReminderPopup, email));
}
