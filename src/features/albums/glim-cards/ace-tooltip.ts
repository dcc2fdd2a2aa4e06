/** How aces are found and what they are good for: a film that the operators keep, in a frame of their own. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { tooltip } from '../../../framework/toolkit/tooltip.ts';
import { playVideo } from '../../../framework/toolkit/video.ts';
import { button, picture, sceneView, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { folderOfImages, withCacheId } from './images.ts';

const AceVideoTooltip = sceneView('Collectibles/Tooltips/sceneAceVideoTooltip.object', {
  watch: button('aceVideoBtn'),
  top: picture('aceTooltipTop'),
  scroll: picture('aceTooltipScroll'),
});

/** Without a folder of the operators there is no film. */
export const hasAceFilm = (host: Host): boolean => folderOfImages(host) !== '';
function aceTooltipAssets(host: Host) {
  const at = (file: string) => withCacheId(host, `${folderOfImages(host)}/ace/tooltip/${file}`);
  return { videoUrl: at('AceHowto.mp4'), videoBackgroundUrl: at('AceTooltipTop.png'), scrollBackgroundUrl: at('AceTooltipScroll.jpg') };
}

/** Each tap on the button opens or closes it. */
export function followAceTooltip(host: Host, learnMore: SceneNode): void {
  let open: Signal | undefined;
  host.on(learnMore.tapped, () => {
    if (open) return open.emit();
    const done = (open = new Signal());
    const { videoUrl, videoBackgroundUrl, scrollBackgroundUrl } = aceTooltipAssets(host);
    host.start(async () => {
      const fill = (view: ViewOf<typeof AceVideoTooltip>, me: Host) => {
        view.top.picture = videoBackgroundUrl;
        view.scroll.picture = scrollBackgroundUrl;
        me.on(view.watch.tapped, () => playVideo(host, { regularUrl: videoUrl, autoplay: true }).finally(() => done.emit()));
      };
      await tooltip(host, learnMore, AceVideoTooltip, fill, Infinity, false, done).finally(() => (open = undefined));
    });
  });
}
