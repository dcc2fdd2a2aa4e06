import { Signal } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import type { SceneNode } from '../nodes/node.ts';
import type { Rectangle, Vector2D } from '../nodes/values.ts';

/** Takes the touches of a node. */
export interface TouchListener {
  begin?(touch: Touch): void;
  move?(touch: Touch): void;
  end?(touch: Touch): void;
  /** The touch belongs to somebody else now, or nobody will hear of it again. */
  cancel?(touch: Touch): void;
  /** Turned by this many units. Answers whether there is anything to scroll; otherwise it is up to what lies around. */
  wheel?(by: Vector2D): boolean;
  /** Hears of touches on whatever lies in the node too, and may capture them. Lists do. */
  readonly drags?: boolean;
  /** Something to press: fingers that land just beside it mean it too, and only one is pressed at a time. */
  readonly presses?: boolean;
}

/** Takes touches and does nothing with them, so that what lies behind gets none. */
export const solid: TouchListener = {};

/** A finger, or the mouse with its button down, in units of the screen. */
export class Touch implements Vector2D {
  /** Where and when it came down. */
  readonly start: Vector2D;
  readonly since: number;
  /** All who hear of it, the one right under the finger first. */
  listeners: readonly Listening[] = [];
  /** It has moved a list, or stopped one. */
  hasScrolled = false;
  #captor: TouchListener | undefined;

  constructor(
    readonly id: number,
    public x: number,
    public y: number,
    public time: number,
  ) {
    this.start = { x, y };
    this.since = time;
  }

  /** Takes the touch away from all other nodes. The first one wins. */
  capture(by: TouchListener): boolean {
    if (this.#captor) return this.#captor === by;
    this.#captor = by;
    const captor = this.listeners.find(({ listener }) => listener === by)?.node;
    const others = this.listeners.filter(({ node }) => node !== captor);
    this.listeners = this.listeners.filter(({ node }) => node === captor);
    for (const { listener } of others) listener.cancel?.(this);
    return true;
  }

  get presses(): boolean {
    return this.listeners.some(({ listener }) => listener.presses);
  }
  /** It presses nothing any more, wherever it is lifted. */
  release(): void {
    const pressed = this.listeners.filter(({ listener }) => listener.presses);
    this.listeners = this.listeners.filter((one) => !pressed.includes(one));
    for (const { listener } of pressed) listener.cancel?.(this);
  }
}

interface Listening {
  readonly node: SceneNode;
  readonly listener: TouchListener;
}

/** Units by which keys scroll what the mouse points at. */
const scrollKeys: Readonly<Record<string, Vector2D>> = {
  ArrowUp: { x: 0, y: -80 },
  ArrowDown: { x: 0, y: 80 },
  ArrowLeft: { x: -80, y: 0 },
  ArrowRight: { x: 80, y: 0 },
  PageUp: { x: 0, y: -500 },
  PageDown: { x: 0, y: 500 },
  Home: { x: -Infinity, y: -Infinity },
  End: { x: Infinity, y: Infinity },
};

/** Brings the touches of a screen to the nodes under them. */
export class Touches {
  /** Every touch, wherever it is, before a node hears of it. */
  readonly began = new Signal<Touch>();
  readonly ended = new Signal<Touch>();
  /** Somebody presses a button that is switched off. */
  readonly refused = new Signal();
  /** While this is false, nothing on the screen can be touched. */
  enabled = true;
  /** A touch that one of them answers with false reaches nobody. */
  readonly filters = new Set<(touch: Touch) => boolean>();
  readonly #touches = new Map<number, Touch>();
  /** The touch that has left last: players tap twice where they mean to tap once. */
  last: Touch | undefined;
  /** The mouse has moved. Fingers never do so without touching. */
  readonly hovered = new Signal();
  /** Where the mouse is: keys scroll what lies there. */
  mouse: Vector2D = { x: 640, y: 360 };

  constructor(private readonly game: Game) {
    game.keyboard.keyDown.add(({ key }) => {
      const by = scrollKeys[key];
      if (by) this.wheel(this.mouse, by);
    });
    // Where the game is out of sight, nobody says when a finger lifts.
    game.paused.add(() => [...this.#touches.keys()].forEach((id) => this.cancel(id)));
  }

  down(id: number, { x, y }: Vector2D, time: number): void {
    this.cancel(id);
    const touch = new Touch(id, x, y, time);
    if (!this.enabled) return;
    this.#touches.set(id, touch);
    this.began.emit(touch);
    if (![...this.filters].every((allows) => allows(touch))) return;
    const pressing = [...this.#touches.values()].filter(({ presses }) => presses);
    const isBusy = pressing.some(({ since }) => time - since < restsAfter);
    touch.listeners = this.#under(touch).filter(({ listener }) => !(isBusy && listener.presses));
    if (touch.presses) for (const resting of pressing) resting.release();
    for (const { listener } of touch.listeners) listener.begin?.(touch);
    if (touch.listeners.length > 0) return;
    const hit = meantAt(this.game.screen, touch).at(-1);
    if (hit?.touch?.presses && !hit.enabled) this.refused.emit();
  }
  move(id: number, { x, y }: Vector2D, time: number): void {
    const touch = this.#touches.get(id);
    if (!touch) return;
    Object.assign(touch, { x, y, time });
    for (const { node, listener } of touch.listeners) if (!node.isDisposed) listener.move?.(touch);
  }
  up(id: number, at: Vector2D, time: number): void {
    this.move(id, at, time);
    // A popup may have come or closed under the finger. What is covered, gone or switched off since can't be pressed any more.
    const start = this.#touches.get(id)?.start;
    this.#finish(id, (node) => isTouchable(node) && !(start && isCovered(node, start)));
  }
  cancel(id: number): void {
    this.#finish(id, () => false);
  }
  #finish(id: number, hasEnded: (node: SceneNode) => boolean): void {
    const touch = this.#touches.get(id);
    if (!touch) return;
    this.#touches.delete(id);
    this.last = touch;
    for (const { node, listener } of touch.listeners) {
      if (node.isDisposed) continue;
      if (hasEnded(node)) listener.end?.(touch);
      else listener.cancel?.(touch);
    }
    this.ended.emit(touch);
  }
  wheel(at: Vector2D, by: Vector2D): void {
    for (const { listener } of this.#under(at)) if (listener.wheel?.(by)) return;
  }
  /** The node that a touch there would reach. */
  nodeAt(point: Vector2D): SceneNode | undefined {
    return this.#under(point)[0]?.node;
  }
  #hovered: SceneNode | undefined;
  /** The mouse has moved there. Answers what its pointer should look like, as style sheets say it. */
  hover(at: Vector2D): string {
    this.mouse = at;
    this.hovered.emit();
    const [first] = this.#under(at);
    this.#hovered = first?.node ?? this.#hovered;
    if (first) return first.node.hoverPointerType ?? (first.listener.presses ? 'pointer' : '');
    return this.#hovered?.normalPointerType ?? '';
  }

  /** Those that let a touch there pass, the node that takes it, and those around them that hear of it as well. */
  #under(point: Vector2D): Listening[] {
    const { screen } = this.game;
    const hits = meantAt(screen, point);
    const nodes = new Set(hits);
    for (const hit of hits) for (let around = hit.parent; around; around = around.parent) if (around.touch?.drags) nodes.add(around);
    return [...nodes].flatMap((node) => {
      const hasBoth = node.press && node.press !== node.touch && hits.includes(node);
      const listeners = !node.enabled ? [] : hasBoth ? [node.touch!, node.press!] : [node.touch!];
      return listeners.map((listener) => ({ node, listener }));
    });
  }
}

/** Units of the screen that a finger may slip before it moves what lies under it. */
export const tremble = 20;
/** Milliseconds: a thumb that has lain on a button for longer rests there, while another finger plays. */
const restsAfter = 600;
/** Units of the screen: what can be pressed is at least that wide and high to the finger. On a phone it is 9 mm. */
const fingertip = 96;
/** Units of the screen: a thumb rolls off by as much without meaning to let go. */
const roll = 30;

function isTouchable(node: SceneNode): boolean {
  if (!node.visible || node.hidden || !node.enabled) return false;
  return node.parent ? isTouchable(node.parent) : node === node.game.screen;
}

/** Whether something solid, such as the veil of a popup, lies in front of the node there. */
function isCovered(node: SceneNode, point: Vector2D): boolean {
  const siblings = node.parent?.children ?? [];
  const covers = (one: SceneNode): boolean => {
    if (!one.visible || one.hidden) return false;
    return (one.touch === solid && one.acceptTouch !== false && isInside(one, point)) || one.children.some(covers);
  };
  return siblings.slice(siblings.indexOf(node) + 1).some(covers) || (node.parent !== undefined && isCovered(node.parent, point));
}

/**
 * What a finger means that lands there: what lies under it, or the nearest button that it has just missed, if that lies on
 * something larger or nothing else was hit.
 */
function meantAt(screen: SceneNode, point: Vector2D): SceneNode[] {
  const missed: SceneNode[] = [];
  const hits = hitsOf(screen, point, missed);
  const hit = hits.at(-1);
  const middleOf = (node: SceneNode) => node.toScreen({ x: node.width / 2, y: node.height / 2 });
  const toMiddle = ({ x, y }: Vector2D) => Math.hypot(x - point.x, y - point.y);
  // The middle of a button is its own, however near a smaller one lies.
  const isMeant = (node: SceneNode) =>
    !hit?.touch?.presses || (node.enabled && isInside(hit, middleOf(node)) && away(node, point) < toMiddle(middleOf(hit)));
  const [nearest] = missed.filter(isMeant).toSorted((a, b) => away(a, point) - away(b, point));
  return nearest ? [...hits.filter(({ acceptTouch }) => acceptTouch === false), nearest] : hits;
}

/**
 * From the front, up to the first that accepts touches. A button that is switched off counts too: it keeps them from what lies
 * behind it. Buttons on the way that a fingertip has just `missed` are collected.
 */
function hitsOf(screen: SceneNode, point: Vector2D, missed: SceneNode[]): SceneNode[] {
  const hits: SceneNode[] = [];
  const isTakenIn = (node: SceneNode): boolean => {
    if (!node.visible || node.hidden || (node.clip && !liesIn(shownOf(node), node.fromScreen(point)))) return false;
    if (node.hitTesters?.some((tester) => !tester.hitTest(point))) return false;
    for (let i = node.enabled ? node.children.length - 1 : -1; i >= 0; i--) if (isTakenIn(node.children[i]!)) return true;
    if (!node.touch) return false;
    if (!isInside(node, point)) {
      if (node.touch.presses && isInside(node, point, marginOf(node))) missed.push(node);
      return false;
    }
    hits.push(node);
    return node.acceptTouch ?? true;
  };
  isTakenIn(screen);
  return hits;
}

/** What is drawn of a node that cuts off the rest. */
const shownOf = ({ finish, boxSize }: SceneNode): Rectangle => finish?.scissor ?? { x: 0, y: 0, ...boxSize };

const ownAreaOf = ({ touchableArea: area }: SceneNode) => (area && area.width > 0 && area.height > 0 ? area : undefined);

/** Whether a point of the screen lies where the node takes touches, or that many units around it. */
export const isInside = (node: SceneNode, point: Vector2D, around?: Vector2D): boolean =>
  liesIn(ownAreaOf(node) ?? node.boundingRect, node.fromScreen(point), around);

const nothing = { x: 0, y: 0 };
const liesIn = (area: Rectangle, { x, y }: Vector2D, around: Vector2D = nothing) =>
  x >= area.x - around.x && x < area.x + area.width + around.x && y >= area.y - around.y && y < area.y + area.height + around.y;

/** A length on the screen in the node's own units, along each of its sides. A popup may be drawn at half its size. */
export function lengthIn(node: SceneNode, length: number): Vector2D {
  const { a, b, c, d } = node.worldTransform();
  return { x: length / Math.hypot(a, b), y: length / Math.hypot(c, d) };
}

/** What a small node lacks on each side of a fingertip. An area that somebody has set is meant exactly. */
function marginOf(node: SceneNode): Vector2D {
  if (ownAreaOf(node)) return nothing;
  const { x, y } = lengthIn(node, fingertip);
  return { x: Math.max(0, x - node.width) / 2, y: Math.max(0, y - node.height) / 2 };
}

/** Whether a finger that came down on the node still means it there. */
export function isStillOn(node: SceneNode, point: Vector2D): boolean {
  const [margin, slack] = [marginOf(node), lengthIn(node, roll)];
  return isInside(node, point, { x: margin.x + slack.x, y: margin.y + slack.y });
}

/** Units of the screen from a point to the node. */
function away(node: SceneNode, { x, y }: Vector2D): number {
  const box = node.bounds();
  return Math.hypot(Math.max(box.x - x, 0, x - box.x - box.width), Math.max(box.y - y, 0, y - box.y - box.height));
}
