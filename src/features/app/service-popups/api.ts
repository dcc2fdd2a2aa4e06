import type { PopupTextDescriptor } from '../../../framework/popups/contact-support.ts';
import { request, topic } from '../../../runtime/bus.ts';

export const ServicePopups = topic('SERVICE_POPUPS', {
  /** Answers when the popup has closed. */
  contactSupport: request<{ popupTextDescriptor: PopupTextDescriptor }>('contact_support_command'),
});
