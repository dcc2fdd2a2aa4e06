import { build, button, label, picture, sceneView } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { TileMessages } from '../../../store/tiles/api.ts';

/** Its pictures and texts have the names of the asset's items. */
const parts = {
  background: picture('contentBackground'),
  image: picture('contentImage', 'fit'),
  title: label('contentTitleTxt'),
  line: label('contentLineTxt'),
  body: label('contentBodyTxt'),
  caption: label('contentCaptionTxt'),
  action: button('contentBtn'),
};
const Content = sceneView('InApps/sceneInAppContent.object', parts);
const PageContent = sceneView('InApps/sceneInAppPageContent.object', parts);

/** Shows the dynamic content of a message for as long as its container lives. */
export const serveContent = (session: Host) =>
  answer(TileMessages, {
    async loadContent(_, { container, message, isPage, onAction }) {
      const host = session.within(container.life);
      const asset = await optionalAsset(host, message.assetId);
      if (!asset) return false;
      const view = await build(host, isPage ? PageContent : Content, container);
      for (const name of ['background', 'image'] as const) view[name].picture = asset.media(name) ?? '';
      for (const name of ['title', 'line', 'body', 'caption'] as const) {
        const text = asset.text(name);
        view[name].text = text ? words(host, text) : '';
      }
      view.action.visible = view.caption.text !== '';
      host.on(view.action.tapped, onAction);
      return true;
    },
  })(session);
