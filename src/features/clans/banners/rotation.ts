/** Banners take turns, by time and by swipes. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { button, holder, loadView, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { after } from '../../../runtime/signal.ts';
import type { Banner } from './api.ts';

const log = logger('ClanBannerView', Category.FEATURE);

const Frame = sceneView('Clans/Banners/sceneBannerFrame.object', { touch: button('bannerBtn'), content: holder('bannerContent') });

/** The one after the last is the first. A swipe gives the next banner its full time. */
export async function rotate(host: Host, into: SceneNode, banners: readonly Banner[], shown?: (banner: Banner) => void): Promise<void> {
  if (banners.length === 0) return;
  const { view, root } = await loadView(host, Frame);
  into.add(root);
  for (let index = 0; ;) {
    const banner = banners[index]!;
    const by = await host.run(async (me) => {
      await banner.show(me, view.content);
      shown?.(banner);
      if (banner.clicked) me.on(view.touch.tapped, () => banner.clicked!(host));
      for (;;) {
        const [what, direction] = await me.choice({ late: after(banner.displayingTimeMs), swiped: view.touch.swiped });
        if (what === 'late' || direction === 'left') {
          if (what === 'swiped') log.debug('Show next banner');
          return 1;
        }
        if (direction !== 'right') continue;
        log.debug('Show previous banner');
        return -1;
      }
    });
    index = (index + (by ?? 1) + banners.length) % banners.length;
    for (const child of view.content.children.slice()) child.dispose();
  }
}
