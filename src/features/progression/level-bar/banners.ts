import type { SceneNode } from '../../../engine/nodes/node.ts';
import { bindImage, bindText } from '../../../framework/dynamic-art.ts';
import { build, holder, label, picture, sceneView } from '../../../framework/view.ts';
import { at, clock, countdown, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { LevelBanner } from './model.ts';

const Banner = sceneView('LevelBar/ArenaV2/sceneBanner.object', {
  picture: picture('bannerPicture'),
  title: label('bannerTxt'),
  timer: holder('timerChip'),
  timeLeft: label('timerTxt'),
});

/** Shows the banners one after the other, each until it ends. The lowest priority comes first. */
export async function showBanners(host: Host, into: SceneNode, banners: readonly LevelBanner[]): Promise<void> {
  into.visible = false;
  for (const { assetId, endsInMs: endsAt, showTimer } of banners.toSorted((a, b) => a.priority - b.priority)) {
    if (endsAt <= clock.now()) continue;
    await host.run(async (me) => {
      const view = await build(me, Banner, into);
      if (!(await bindImage(me, { assetId, assetName: 'banner' }, view.picture))) return;
      await bindText(me, { assetId, assetName: 'title' }, (title) => (view.title.text = words(me, title)));
      view.timer.visible = showTimer;
      if (showTimer) countdown(me, { to: () => endsAt, tick: (left) => (view.timeLeft.text = timeText(left)) });
      into.visible = true;
      await me.next(at(endsAt));
    });
    into.visible = false;
  }
}
