import { curves } from '../../engine/actions/easing.ts';
import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { clamp } from '../../runtime/numbers.ts';
import { Observable } from '../../runtime/observable.ts';
import { tween } from '../../runtime/steps.ts';
import { latest } from '../../runtime/turns.ts';
import { build, button, holder, optional, type Parts, type SceneView, sceneView, type View } from '../views/view.ts';

const Carousel = sceneView('FeatureToolkit/Carousel/sceneCarousel.object', {
  background: holder('bgHolder'),
  swipeZone: holder('swipeZone'),
  left: holder('leftHolder'),
  center: holder('centerHolder'),
  right: holder('rightHolder'),
  previous: optional(button('previousBtn')),
  next: optional(button('nextBtn')),
});

const turnMs = 280;

export interface CarouselProps<T, N extends Parts> {
  readonly items: readonly T[];
  readonly page: SceneView<N>;
  /** Its host lives until the view shows another page. */
  readonly fill: (view: View<N>, item: T, host: Host) => unknown;
  readonly startFromIndex?: number;
  /** Builds what lies behind a page. It fades out while pages turn, and is built anew. */
  readonly bg?: (host: Host, into: SceneNode, item: T) => unknown;
}

/** Pages that turn by swipe or arrow and stop at the ends; any number of them costs three views. Set the answer's value to turn to a page. */
export async function carousel<T, N extends Parts>(host: Host, into: SceneNode, props: CarouselProps<T, N>): Promise<Observable<number>> {
  const { items, page, fill, startFromIndex = 0, bg } = props;
  const view = await build(host, Carousel, into);
  const slot = async (node: SceneNode) => ({ node, view: await build(host, page, node), index: NaN, filling: host.child() });
  const slots = await Promise.all([view.left, view.center, view.right].map(slot));
  const limited = (index: number) => clamp(index, 0, items.length - 1);
  const index = new Observable(limited(startFromIndex));

  // A page keeps its view for as long as it is one of the three: its place in `slots` follows from its index.
  const fillAround = (middle: number) => {
    for (const wanted of [middle - 1, middle, middle + 1]) {
      const one = slots[(wanted + 3) % 3]!;
      if (one.index === wanted) continue;
      one.filling.end();
      const me = (one.filling = host.child());
      one.index = wanted;
      one.node.visible = wanted in items;
      if (wanted in items) (async () => fill(one.view, items[wanted]!, me))().catch((error: unknown) => me.report(error));
    }
  };
  let position = index.value;
  const stand = (at: number) => {
    position = at;
    for (const { node, index } of slots) node.x = (index - at) * Math.max(node.width, host.get(Game).screen.width);
  };
  let ground = host.child();
  const turnTo = latest(host, async (me, to: number) => {
    const from = clamp(position, to - 1, to + 1);
    fillAround(to);
    stand(from);
    const draw = (part: number) => {
      stand(from + (to - from) * part);
      view.background.alpha = 1 - part;
    };
    if (from !== to) await me.animate(tween(turnMs, draw, curves.out));
    ground.end();
    ground = host.child();
    if (!bg || !(to in items)) return;
    await me.wait(Promise.resolve(bg(ground, view.background, items[to]!)));
    await me.animate(tween(turnMs, (part) => (view.background.alpha = part)));
  });
  index.watch(host, (now) => {
    if (now !== limited(now)) return void (index.value = limited(now));
    if (view.previous) view.previous.visible = now > 0;
    if (view.next) view.next.visible = now < items.length - 1;
    host.start(() => turnTo(now));
  });

  const turn = (by: number) => void (index.value = limited(index.value + by));
  host.on(view.swipeZone.swiped, (direction) => turn(direction === 'left' ? 1 : direction === 'right' ? -1 : 0));
  host.on(host.get(Game).resized, () => stand(position));
  if (view.previous) host.on(view.previous.tapped, () => turn(-1));
  if (view.next) host.on(view.next.tapped, () => turn(1));
  return index;
}
