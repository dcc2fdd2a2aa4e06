import { ConnectionLostPopup } from '../../framework/popups/connection-lost.ts';
import { popup } from '../../framework/popups/popup.ts';
import { build, closes, label, sceneView } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { words } from '../../runtime/words.ts';

const backToLobbyMs = 3000;

/** Says why a machine from outside doesn't go on. */
export const SharablePopup = popup(
  'Sharable/scenePopup@.object',
  { title: label('titleTxt'), body: label('bodyTxt'), ok: closes('okBtn', 'OK'), close: closes('closeBtn', 'CLOSE') },
  (view, { title, text }: { title: string; text: string }) => {
    view.title.text = title;
    view.body.text = text;
  },
);
SharablePopup.example = { title: 'THE MACHINE RESTS', text: 'Something went wrong in there.' };

const SharablePreloaderView = sceneView('LoadingIndicator/scenePreloaderWithText.object', { text: label('PreloaderText') });

/** In the middle of the screen, for three seconds. */
export async function showBackToLobbyPreloader(host: Host): Promise<void> {
  await host.run(async (me) => {
    const view = await build(me, SharablePreloaderView);
    view.text.text = words(me, 'regular_Preloader_Back_to_lobby');
    await me.delay(backToLobbyMs);
  });
}

export const showSharableConnectionError = (host: Host): Promise<unknown> =>
  host.show(ConnectionLostPopup, { why: 'localConnectionError' });
