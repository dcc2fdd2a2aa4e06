import { feature } from '../../../framework/feature.ts';
import { ContactSupportPopup } from '../../../framework/popups/contact-support.ts';
import { answer } from '../../../runtime/bus.ts';
import { ServicePopups } from './api.ts';

export default feature({
  always: [
    answer(ServicePopups, {
      contactSupport: async (host, { popupTextDescriptor }) => void (await host.show(ContactSupportPopup, popupTextDescriptor)),
    }),
  ],
});
