import { popup } from '../../../framework/popups/popup.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { closes, fetchAssets, label, picture } from '../../../framework/views/view.ts';
import { MachinesLeftSidePanel } from '../../../machine/left-side-bar/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

const tag = 'sku_craze_welcome_popup';

const WelcomePopup = popup(
  `${tag}/sceneWelcome@.object`,
  {
    background: picture('welcomeBackground', 'pan'),
    text: label('welcomeTxt'),
    play: closes('playBtn', 'CLOSED'),
    close: closes('closeBtn', 'CLOSED'),
  },
  async (view, assetId: string, host) => {
    await Promise.all([
      bindImage(host, { assetId, assetName: 'welcome_screen_background' }, view.background),
      bindText(host, { assetId, assetName: 'welcome_screen_text' }, (key) => (view.text.text = words(host, key))),
    ]);
  },
  { assets: tag },
);

/** Whether the player has closed it. */
export async function showWelcome(host: Host, assetId: string): Promise<boolean> {
  if (!(await fetchAssets(host, tag))) return false;
  host.publish(MachinesLeftSidePanel.hideAllPanels);
  return (await host.show(WelcomePopup, assetId)) === 'CLOSED';
}
