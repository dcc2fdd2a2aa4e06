import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { playVideo } from '../../../framework/toolkit/video.ts';
import type { AssetReference } from '../../../framework/views/dynamic-art.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { build, button, holder, picture, sceneView } from '../../../framework/views/view.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { FeatureIntroduction } from './api.ts';

const CloseButton = sceneView('Popups/LobbyPopups/sceneCollectiblesCloseButton.object', { close: button('CloseBtn') });

const ImageInfoPopup = popup(
  'FeatureInfo/sceneImageInfo@.object',
  { image: picture('image', 'fit'), corner: holder('closeHolder') },
  async (view, url: string, host) => {
    view.image.picture = url;
    await host.next((await build(host, CloseButton, view.corner)).close.tapped);
    return 'CLOSE';
  },
);

async function addressOf(host: Host, { url, asset }: { readonly url?: string; readonly asset?: AssetReference }): Promise<string> {
  if (url) return url;
  const items = asset && (await host.ask(dynamicAsset(asset.assetId)));
  const address = asset && (items?.media(asset.assetName) ?? items?.text(asset.assetName));
  if (!address) throw new Error(`The introduction has no address, and no asset that holds one: ${JSON.stringify(asset)}`);
  return address;
}

export const introductions = answer(FeatureIntroduction, {
  async showVideo(host, wanted) {
    const regularUrl = await busy(host, (me) => addressOf(me, wanted));
    if (regularUrl) await playVideo(host, { regularUrl, autoplay: wanted.autoplay ?? true });
  },
  async showImage(host, wanted) {
    const url = await busy(host, async (me) => {
      const address = await addressOf(me, wanted);
      await me.wait(me.get(Pictures).get(address, host));
      return address;
    });
    if (url) await host.show(ImageInfoPopup, url);
  },
});
