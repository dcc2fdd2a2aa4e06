import { ScrollViewNode } from '../../../src/engine/input/scroll-view.ts';
import { solid } from '../../../src/engine/input/touch.ts';
import { fills } from '../../../src/engine/layout/layout.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import type { Rectangle } from '../../../src/engine/nodes/values.ts';
import { TextNode } from '../../../src/engine/text/text-node.ts';
import { pathOf } from '../../../src/shell/automation/reach.ts';

/** Units of the screen. */
interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** Something on the screen. */
interface Piece {
  readonly node: SceneNode;
  /** The room, popup, tip or toast that it belongs to. */
  readonly view: SceneNode;
  readonly box: Box;
  /** What is seen of it where lists and the like cut it off. */
  readonly seen: Box;
  /** Where it must lie to be seen whole. A finger brings the rest into view, so a list has no end in its direction. */
  readonly frame: Box;
  /** Its place among all nodes, from back to front, and that of the last one in it. */
  readonly first: number;
  last: number;
}

/** Units that may stand over an edge: buttons have some air around what they show. */
const slack = { text: 4, button: 12 };
/** Less than this is no more than a shimmer, and more than that hides what lies behind it. */
const [faint, dense] = [0.3, 0.9];
/** Of the smaller one: neighbours may touch at their corners. */
const mostShared = 0.15;
/** What is covered wholly is the same thing in another state. */
const mostCovered = 0.95;
/** A button so much smaller than the one beneath it is a mark at its corner, such as one that closes a card. */
const markShare = 0.35;
/** Of the screen: what is larger takes taps anywhere. */
const largestButton = 0.35;

const widthOf = ({ left, right }: Box) => Math.max(0, right - left);
const heightOf = ({ top, bottom }: Box) => Math.max(0, bottom - top);
const areaOf = (box: Box) => widthOf(box) * heightOf(box);
const common = (a: Box, b: Box): Box => ({
  left: Math.max(a.left, b.left),
  top: Math.max(a.top, b.top),
  right: Math.min(a.right, b.right),
  bottom: Math.min(a.bottom, b.bottom),
});
/** Units that lie outside, along the side where they are more. */
const lost = (box: Box, frame: Box) => {
  const left = common(box, frame);
  return Math.max(widthOf(box) - widthOf(left), heightOf(box) - heightOf(left));
};

function onScreen(node: SceneNode, { x, y, width, height }: Rectangle): Box {
  const corners = [0, width].flatMap((right) => [0, height].map((down) => node.toScreen({ x: x + right, y: y + down })));
  const [xs, ys] = [corners.map((corner) => corner.x), corners.map((corner) => corner.y)];
  return { left: Math.min(...xs), top: Math.min(...ys), right: Math.max(...xs), bottom: Math.max(...ys) };
}

/** All that is shown there, by what it is to the player. */
function look(screen: SceneNode) {
  const found = { texts: [] as Piece[], buttons: [] as Piece[], pictures: [] as Piece[], covers: [] as Piece[] };
  let count = 0;
  const visit = (node: SceneNode, viewAround: SceneNode, window: Box, frame: Box, alphaAround: number): void => {
    const alpha = alphaAround * node.alpha;
    if (!node.visible || node.hidden || node.isGone) return;
    const first = count++;
    const view = node.parent?.layout === fills ? node : viewAround;
    const [seen, reach] = cutOff(node, window, frame);
    const pieces: Piece[] = [];
    const add = (kind: keyof typeof found, area: Rectangle) => {
      const box = onScreen(node, area);
      const piece = { node, view, box, seen: common(box, seen), frame: reach, first, last: first };
      pieces.push(piece);
      found[kind].push(piece);
    };
    const own = { x: 0, y: 0, ...node.boxSize };
    if (node.touch === solid) add('covers', node.boundingRect);
    if (alpha > faint) {
      if (node.touch?.presses) add('buttons', node.boundingRect);
      if (node instanceof TextNode) {
        if (node.text.trim()) add('texts', node.inked);
      } else if (node.paint) {
        add('pictures', own);
        if (alpha > dense && !node.blend) add('covers', own);
      }
    }
    for (const child of node.children) visit(child, view, seen, reach, alpha);
    for (const piece of pieces) piece.last = count - 1;
  };
  const all = onScreen(screen, { x: 0, y: 0, ...screen.boxSize });
  visit(screen, screen, all, all, 1);
  return { all, ...found };
}

/** What can be seen of a node, and where it must lie for that, if the node cuts off its content or lets a finger move it. */
function cutOff(node: SceneNode, window: Box, frame: Box): [window: Box, frame: Box] {
  if (node.press?.swiped.used) return [window, endless];
  if (!node.clip) return [window, frame];
  const edge = onScreen(node, node.finish?.scissor ?? { x: 0, y: 0, ...node.boxSize });
  const list = [node, node.parent].find((one) => one instanceof ScrollViewNode);
  const [slidesAcross, slidesDown] = [0, 1].map((axis) => (list?.glideAlong(axis)?.limit ?? 0) > 0);
  const { left, right, top, bottom } = common(edge, frame);
  const across = slidesAcross ? endless : { left, right };
  const down = slidesDown ? endless : { top, bottom };
  return [common(edge, window), { left: across.left, right: across.right, top: down.top, bottom: down.bottom }];
}
const endless: Box = { left: -Infinity, top: -Infinity, right: Infinity, bottom: Infinity };
const isMovable = ({ frame }: Piece) => widthOf(frame) === Infinity || heightOf(frame) === Infinity;

const isUncovered =
  (covers: readonly Piece[]) =>
  ({ last, seen }: Piece): boolean =>
    areaOf(seen) > 0 && !covers.some(({ first, box }) => first > last && lost(seen, box) <= 2);
const says = ({ node }: Piece) => `"${(node as TextNode).text.replaceAll('\n', ' ')}" (${pathOf(node)})`;

/** Words that the player is to read now, and where they stand on the screen's picture: all measures are parts of its width and height. */
export interface Words extends Rectangle {
  readonly says: string;
}
export function wordsOn(screen: SceneNode): Words[] {
  const { all, texts, pictures, covers } = look(screen);
  const [width, height] = [widthOf(all), heightOf(all)];
  const isUncoveredText = isUncovered(covers);
  /** What lies behind a popup or a lesson has been dimmed on purpose. */
  const isDimmed = ({ last }: Piece) => pictures.some(({ first, box }) => first > last && areaOf(common(box, all)) > areaOf(all) / 2);
  return texts
    .filter((text) => isUncoveredText(text) && !isDimmed(text))
    .map((text) => {
      const { left, top } = text.seen;
      return {
        says: says(text),
        x: left / width,
        y: top / height,
        width: widthOf(text.seen) / width,
        height: heightOf(text.seen) / height,
      };
    });
}

/**
 * Words that are cut off, and buttons that leave the screen or lie on words or on each other. What may do so counts for nothing:
 * what a finger can move apart, tips and toasts over the room, marks at the corner of something larger, and what is covered anyway.
 */
export function crowding(screen: SceneNode): string[] {
  const { all, texts, buttons, pictures, covers } = look(screen);
  const isSeen = isUncovered(covers);
  const isIn = (one: Piece, other: Piece) => one.first >= other.first && one.first <= other.last;
  const showsItself = (button: Piece) =>
    pictures.some((picture) => isIn(picture, button) && areaOf(common(picture.box, button.box)) > areaOf(button.box) / 2);

  const words = texts.filter(isSeen);
  const seen = buttons.filter((one) => isSeen(one) && areaOf(one.box) < largestButton * areaOf(all) && showsItself(one));
  /** Such as the ground of a dialog, with whose button the one in front came. */
  const isBetween = (front: Piece, behind: Piece) =>
    covers.some(({ first, box }) => first > behind.last && first < front.first && areaOf(common(box, front.box)) > areaOf(front.box) / 2);
  /** Cards in a hand lie on each other. */
  const isOfKind = (node: SceneNode | undefined, id: string): boolean =>
    node !== undefined && (node.id === id || isOfKind(node.parent, id));
  /** Whether the one in front takes a part of the other one away. */
  const crowds = (front: Piece, behind: Piece) => {
    if (front.first <= behind.last || front.view !== behind.view || isMovable(front) !== isMovable(behind)) return false;
    const spot = common(front.seen, behind.seen);
    const share = areaOf(spot) / Math.min(areaOf(front.seen), areaOf(behind.seen));
    return share > mostShared && share < mostCovered && !isBetween(front, behind) && !isOfKind(behind.node, front.node.id);
  };
  const isMark = (front: Piece, behind: Piece) => areaOf(front.box) < markShare * areaOf(behind.box);
  const nameOf = ({ node }: Piece) => pathOf(node);

  return [
    ...words.filter(({ box, frame }) => lost(box, frame) > slack.text).map((text) => `${says(text)} is cut off.`),
    ...seen.filter(({ box, frame }) => lost(box, frame) > slack.button).map((button) => `The button ${nameOf(button)} is cut off.`),
    ...seen.flatMap((front) => [
      ...seen
        .filter((behind) => crowds(front, behind) && !isMark(front, behind))
        .map((behind) => `The button ${nameOf(front)} lies on ${nameOf(behind)}.`),
      ...words.filter((text) => crowds(front, text)).map((text) => `The button ${nameOf(front)} lies on ${says(text)}.`),
    ]),
  ];
}
