/** Banners take turns, by time and by swipes. */

import { fills } from '../../../engine/layout/layout.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { button, holder, loadView, sceneView, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { after } from '../../../runtime/signal.ts';
import type { Banner } from './api.ts';

const log = logger('ClanBannerView', Category.FEATURE);

const Frame = sceneView('Clans/Banners/sceneBannerFrame.object', { touch: button('bannerBtn'), content: holder('bannerContent') });

/** Which way to go on. */
async function turned(host: Host, { displayingTimeMs }: Banner, { touch }: ViewOf<typeof Frame>): Promise<1 | -1> {
  for (;;) {
    const [what, direction] = await host.choice({ late: after(displayingTimeMs), swiped: touch.swiped });
    if (what === 'late') return 1;
    if (direction === 'left') {
      log.debug('Show next banner');
      return 1;
    }
    if (direction === 'right') {
      log.debug('Show previous banner');
      return -1;
    }
  }
}

/**
 * The one after the last is the first, and a swipe gives the next banner its full time. Each stays until the next one stands.
 * One that fails is left out, and one that is alone stays as it is.
 */
export async function rotate(host: Host, into: SceneNode, banners: readonly Banner[], shown?: (banner: Banner) => void): Promise<void> {
  if (banners.length === 0) return;
  const { view, root } = await loadView(host, Frame);
  const good = [...banners];
  let last: { readonly banner: Banner; readonly life: Host } | undefined;
  for (let index = 0; good.length > 0 && good[index] !== last?.banner;) {
    const banner = good[index]!;
    const me = host.child();
    const room = me.own(Object.assign(new SceneNode(into.game), { layout: fills }));
    const build = async () => (await banner.show(me, room), true);
    if (!(await host.attempt(build()))) {
      me.end();
      good.splice(index, 1);
      index %= Math.max(1, good.length);
      continue;
    }
    view.content.add(room);
    if (!last) into.add(root); // an empty frame would look broken
    last?.life.end();
    last = { banner, life: me };
    shown?.(banner);
    if (banner.clicked) me.on(view.touch.tapped, () => banner.clicked!(host));
    index = (index + (await turned(host, banner, view)) + good.length) % good.length;
  }
}
