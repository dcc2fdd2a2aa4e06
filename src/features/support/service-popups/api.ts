import type { PopupTextDescriptor } from '../../../framework/popups/contact-support.ts';
import { request, topic } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

export const ServicePopups = topic('SERVICE_POPUPS', {
  /** Answers when the popup has closed. */
  contactSupport: request<{ popupTextDescriptor: PopupTextDescriptor }>('contact_support_command'),
});

/** With the texts of these keys, and a button that says OK: `await contactSupport(host, 'jackpot_Oops', 'popups_message_AnErrorOccurred')`. */
export const contactSupport = (host: Host, title: string, line: string): Promise<void> =>
  host.ask(ServicePopups.contactSupport, { popupTextDescriptor: { title: words(host, title), line: words(host, line), button: '' } });
