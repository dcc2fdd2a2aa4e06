import { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { executeAction } from '../../framework/user-actions.ts';
import { showTimer, timerParts } from '../../framework/views/kit-views.ts';
import { build, button, holder, loadView, sceneView, states } from '../../framework/views/view.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Observable } from '../../runtime/observable.ts';
import { after } from '../../runtime/signal.ts';
import { play } from '../../runtime/steps.ts';
import { inTurn, latest } from '../../runtime/turns.ts';
import { games } from '../catalogue/catalogue.ts';
import { onLongTap } from '../favorites/long-tap.ts';
import { launch } from '../launch/launch.ts';
import { Banners, type Poster, type PosterTap } from './api.ts';
import { buildPoster } from './poster.ts';

const log = logger('StickyBanner', Category.FEATURE);

const badges = ['NONE', 'NEW', 'HOT', 'SALE'] as const;
const parts = {
  ...timerParts,
  place: states('placeItem', 'center', 'left', 'right'),
  left: holder('leftHolder'),
  center: holder('centerHolder'),
  right: holder('rightHolder'),
  shadow: holder('shadowIndicator'),
  indicators: holder('indicatorContainer'),
  badge: states('posterBadge', ...badges),
};
const scenes = {
  Lobby: sceneView('Lobby/sceneBanner@.object', parts),
  Arena: sceneView('Lobby/sceneArenaBanner@.object', parts),
  Bottom: sceneView('Lobby/sceneBottomBanner.object', parts),
};
const Indicator = sceneView('Lobby/sceneBannerIndicator.object', { open: button('indicatorBtn'), dot: states('dot', 'off', 'on') });

/** Milliseconds that a poster stays, unless a finger moves it on. */
const turn = 7000;

type BannerKind = keyof typeof scenes;

/** A banner that stays in its place. With other posters it is built anew, and the old one is seen until the first of them is there. */
export async function changingBanner(host: Host, into: SceneNode, kind: BannerKind, source: Observable<readonly Poster[]>): Promise<void> {
  let shown: Host | undefined;
  const change = latest(host, async (me, posters: readonly Poster[]) => {
    const next = host.child();
    me.own(() => void (next === shown || next.end()));
    await me.wait(bannerCarousel(next, into, kind, posters));
    shown?.end();
    shown = next;
  });
  host.on(source.changed, (posters) => host.start(() => change(posters)));
  await change(source.value);
}

/** One poster at a time. They take turns, and follow a swipe or a tap on their dots. Nothing is seen before the first is there. */
export async function bannerCarousel(host: Host, into: SceneNode, kind: BannerKind, posters: readonly Poster[]): Promise<void> {
  const { root, view } = await loadView(host, scenes[kind]);
  const waiting = host.own(new SceneNode(into.game));
  const nodes = await Promise.all(posters.map((poster) => buildPoster(host, waiting, poster)));
  const dots = await Promise.all(posters.length > 1 ? posters.map(() => build(host, Indicator, view.indicators)) : []);
  view.shadow.visible = dots.length > 0;
  if (kind === 'Lobby') host.own(() => log.debug('Dispose banner'));
  let current = 0;
  /** Lives while a poster rests in the middle. */
  let resting = host.child();

  const mark = (index: number) => dots.forEach(({ dot }, i) => (dot.state = i === index ? 'on' : 'off'));
  const rest = () => {
    const poster = posters[current]!;
    resting = host.child();
    view.center.add(nodes[current]!);
    view.place.state = 'center';
    view.badge.state = badges.find((badge) => badge === poster.badgeType) ?? 'NONE';
    const endsAt = poster.isTimerEnabled === false ? undefined : poster.endsAt;
    view.timer.visible = endsAt !== undefined;
    if (endsAt !== undefined) showTimer(resting, view, endsAt);
    if (dots.length > 0) resting.on(after(turn), () => void step(1));
    host.publish(Banners.posterShown, { poster });
  };
  // The target is chosen when its turn has come, since a slide before it changes the current poster.
  const slide = inTurn(host, async (me, choose: () => readonly [target: number, side: 'left' | 'right']) => {
    const [target, side] = choose();
    if (target === current) return;
    resting.end();
    view.timer.visible = false;
    mark(target);
    view[side].add(nodes[target]!);
    await me.animate(play(view.place, side));
    waiting.add(nodes[current]!);
    current = target;
    rest();
  });
  const step = (by: 1 | -1) => host.start(() => slide(() => [(current + by + posters.length) % posters.length, by > 0 ? 'right' : 'left']));

  dots.forEach(({ open }, i) => {
    open.add(Object.assign(new SceneNode(into.game), { id: `${kind}BannerIndicator_${i}` }));
    host.on(open.tapped, () => slide(() => [i, i > current ? 'right' : 'left']));
  });
  if (kind === 'Lobby') host.on(view.place.swiped, (way) => (way === 'left' || way === 'right') && step(way === 'left' ? 1 : -1));

  let touched: Vector2D = { x: 0, y: 0 };
  host.on(into.game.touches.began, (touch) => void (touched = touch));
  host.on(view.place.tapped, () => {
    const poster = posters[current]!;
    if (resting.ended || poster.mode === 'CONTENT') return;
    const { x, y } = view.place.fromScreen(touched);
    const tap = { touchPoint: { x: Math.trunc(x), y: Math.trunc(y) }, touchZoneRectangle: { ...view.place.boundingRect } };
    return click(host, poster, tap, kind === 'Bottom' ? 'BOTTOM_BANNER' : 'LOBBY_BANNER');
  });
  host.on(view.place.held, () => {
    const game = host.get(games).getById(posters[current]!.machine ?? -1);
    return game && onLongTap(host, game, view.place);
  });
  mark(current);
  rest();
  into.add(root);
}

async function click(banner: Host, poster: Poster, tap: PosterTap, source: 'BOTTOM_BANNER' | 'LOBBY_BANNER'): Promise<unknown> {
  const { id, machine, action, actionData = '', clicked } = poster;
  banner.publish(Banners.bannerClicked, { poster, ...tap });
  // What it opens outlives the banner, which is built anew whenever a poster comes or goes.
  return banner.get(Session).run(async (session) => {
    const host = session.at(banner.place);
    if (clicked) return clicked(host, tap);
    if (machine !== undefined) return launch(host, { machineId: machine, launchSource: 'BANNER', additionalId: id });
    return action && action !== 'NONE' && executeAction(host, { id, action, actionData, source });
  });
}
