import type { SceneNode } from '../../../engine/nodes/node.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, holder, label, picture, sceneView } from '../../../framework/views/view.ts';
import { at, clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { after } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import type { LevelBanner } from './model.ts';

const Banner = sceneView('LevelBar/ArenaV2/sceneBanner.object', {
  picture: picture('bannerPicture'),
  title: label('bannerTxt'),
  timer: holder('timerChip'),
  timeLeft: label('timerTxt'),
});

/** Answers false when it has no picture. */
async function showBanner(
  host: Host,
  into: SceneNode,
  { assetId, endsInMs: endsAt, showTimer }: LevelBanner,
  ms: number,
): Promise<boolean> {
  const view = await build(host, Banner, into);
  if (!(await bindImage(host, { assetId, assetName: 'banner' }, view.picture))) return false;
  await bindText(host, { assetId, assetName: 'title' }, (title) => (view.title.text = words(host, title)));
  view.timer.visible = showTimer;
  if (showTimer) showTimeLeft(host, view.timeLeft, endsAt);
  into.visible = true;
  await host.choice({ ended: at(endsAt), turn: after(ms) });
  return true;
}

/** Milliseconds that a banner has while others wait. */
const turnMs = 7000;

/** Shows the banners in turn until they end. The lowest priority comes first. */
export async function showBanners(host: Host, into: SceneNode, banners: readonly LevelBanner[]): Promise<void> {
  into.visible = false;
  let left = banners.toSorted((a, b) => a.priority - b.priority);
  for (;;) {
    const [first, ...others] = left.filter(({ endsInMs }) => endsInMs > clock.now());
    if (!first) break;
    const hasCome = await host.run((me) => showBanner(me, into, first, others.length > 0 ? turnMs : Infinity));
    left = hasCome ? [...others, first] : others;
  }
  into.visible = false;
}
