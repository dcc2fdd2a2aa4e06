import { GenericPopup } from '../../framework/popups/generic.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';
import { deviceStore } from '../billing/stores.ts';

/** Tells the player who takes their payments here, and where they change how they pay. */
export async function showPaymentSettings(host: Host): Promise<unknown> {
  const store = words(host, `payments_store_${host.get(deviceStore).purchaseType}`);
  return host.show(GenericPopup, {
    title: words(host, 'payments_settingsTitle'),
    lines: [words(host, 'payments_paysWith', store), words(host, 'payments_methodsThere')],
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/bag',
  });
}
