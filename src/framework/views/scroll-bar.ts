import type { ScrollBarNode } from '../../engine/input/scroll-bar.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Host } from '../../runtime/host.ts';
import { loadView, type SceneView, sceneView } from './view.ts';

/** The looks of a scroll bar lie in two scenes of a folder. `scrollBarScenes` draws them. */
export const scrollBarViews = (folder: string) => [
  sceneView(`${folder}/sceneScrollBarBg.object`, {}),
  sceneView(`${folder}/sceneScrollBarSlider.object`, {}),
];

/** Of popups that have no look of their own. */
export const commonScrollBar = scrollBarViews('Popups/CommonPopups');

/** Gives the track and the thumb the first picture of their scenes. */
export async function dressScrollBar(host: Host, bar: ScrollBarNode, views: readonly SceneView[]): Promise<void> {
  const pictures = views.map(async (view) => (await loadView(host, view)).root.all(SpriteNode)[0]?.shown);
  [bar.track.shown, bar.thumb.shown] = await Promise.all(pictures);
}
