import type { SceneNode } from '../../../engine/nodes/node.ts';
import { Signal } from '../../../runtime/signal.ts';

/** Units after which a finger turns the page. */
const far = 60;

/** Swipes across a page, also those that begin on a card, which isn't tapped then: 1 leads on, -1 back. */
export function pageSwipes(page: SceneNode): Signal<1 | -1> {
  const turned = new Signal<1 | -1>();
  page.touch = {
    drags: true,
    move(touch) {
      const [x, y] = [touch.x - touch.start.x, touch.y - touch.start.y];
      if (touch.hasScrolled || Math.abs(x) < far || Math.abs(x) < 2 * Math.abs(y) || !touch.capture(this)) return;
      touch.hasScrolled = true; // one page for each swipe
      turned.emit(x < 0 ? 1 : -1);
    },
  };
  return turned;
}
