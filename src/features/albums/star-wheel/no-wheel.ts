import { GenericPopup } from '../../../framework/popups/generic.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

/** Tells the player why there is no wheel to turn now. */
export async function tellNoWheel(host: Host, line: string, picture = 'ui/clock'): Promise<void> {
  await host.show(GenericPopup, { title: words(host, 'wos_title'), lines: [line], picture, buttons: [words(host, 'popups_btnName_Ok')] });
}
