import type { Game } from '../game/game.ts';
import { type Layout, SceneNode } from '../nodes/node.ts';
import { alignments, choice, registerProperties } from '../nodes/properties.ts';
import type { Rectangle, Size, Vector2D } from '../nodes/values.ts';
import { isEmptyText } from './layout.ts';
import { linear, overlay, reversed, type Segment, type SegmentInfo } from './segments.ts';

const nothing: Size = { width: 0, height: 0 };
/** For each axis: on top of each other, side by side, one below the other, the same two from the end, and like stairs. */
const strategies = [
  [overlay, overlay],
  [linear, overlay],
  [overlay, linear],
  [reversed(linear), overlay],
  [overlay, reversed(linear)],
  [linear, linear],
] as const;

/**
 * Sizes and places what its elements stand for, in its own units. This is how scene files lay out nodes that have no
 * `Place` of their own.
 */
export class LayoutGroupNode extends SceneNode {
  strategy: (typeof strategies)[number] = strategies[0];
  /** `x` and `y` are left and top, `width` and `height` right and bottom. */
  padding: Rectangle = { x: 0, y: 0, ...nothing };
  spacing = nothing;
  alignX = 0;
  alignY = 0;
  #elements: readonly LayoutElementNode[] = [];
  #isDirty = false;

  /** In the order in which they follow each other. */
  get layoutElements(): readonly LayoutElementNode[] {
    return this.#elements;
  }
  set layoutElements(elements: readonly LayoutElementNode[]) {
    for (const element of this.#elements) element.group = undefined;
    for (const element of elements) element.group = this;
    this.#elements = elements;
    this.invalidate();
  }
  addElement(element: LayoutElementNode): void {
    this.layoutElements = [...this.#elements, element];
  }

  /** However often things change in a frame, they are laid out once, before it is drawn. */
  invalidate(): void {
    if (this.#isDirty) return;
    this.#isDirty = true;
    this.game.beforeDraw(() => this.isDisposed || this.updateLayout());
  }
  protected override resized(): void {
    this.invalidate();
  }

  get #counted(): LayoutElementNode[] {
    return this.#elements.filter((element) => element.counts);
  }
  #along(axis: 0 | 1) {
    const { x, y, width, height } = this.padding;
    return axis
      ? { padding: [y, height] as const, spacing: this.spacing.height, align: this.alignY }
      : { padding: [x, width] as const, spacing: this.spacing.width, align: this.alignX };
  }

  override measure(given: number): Size {
    const wanted = (axis: 0 | 1, infos: readonly SegmentInfo[]) => {
      const { padding, spacing } = this.#along(axis);
      return this.strategy[axis].overall(infos, spacing).prefferedSize + padding[0] + padding[1];
    };
    const width = wanted(0, this.#infos(0));
    return { width, height: wanted(1, this.#infos(1, given === Infinity ? width : given)) };
  }

  /** Widths come first: a text that wraps is as high as its width makes it. */
  #infos(axis: 0 | 1, width = this.width): SegmentInfo[] {
    const across = axis ? this.#segments(0, width) : [];
    return this.#counted.map((element, i) => element.info(axis, across[i]?.size));
  }
  #segments(axis: 0 | 1, size: number): Segment[] {
    return this.strategy[axis].segments(this.#infos(axis), { ...this.#along(axis), size });
  }

  updateLayout(): void {
    this.fits(); // it may be an element of another group, or as large as its own
    const elements = this.#counted;
    const [across, down] = [this.#segments(0, this.width), this.#segments(1, this.height)];
    for (const [i, element] of elements.entries())
      element.setElementRect({ x: across[i]!.position, y: down[i]!.position, width: across[i]!.size, height: down[i]!.size });
    this.#isDirty = false;
  }
  override repaint(): void {}
}

/** Stands in a group for its content: a picture, text or window gets the size of its cell, any other node is moved there. */
export class LayoutElementNode extends SceneNode implements Layout {
  group: LayoutGroupNode | undefined;
  minimumSize = nothing;
  /** Where it is 0, the content is measured. */
  prefferedSize = nothing;
  freeSpacePart: Vector2D = { x: 0, y: 0 };
  minimumFromPreffered = false;
  collapseEmptyText = false;
  #ignore = false;
  #content: SceneNode | undefined;
  /** Of content that cuts off what stands over its edges: the size that it had before its cell gave it one. */
  #window: Size | undefined;

  constructor(game: Game) {
    super(game);
    this.life.own(() => this.contentResized()); // the others close its gap
  }

  setContent(content: SceneNode): void {
    this.#content = content;
    this.#window = content.clip ? (content.finish?.scissor ?? content.boxSize) : undefined;
    content.layout = this;
    content.life.own(() => this.contentResized());
    this.contentResized();
  }
  contentResized(): void {
    this.group?.invalidate();
  }

  /** Takes its content out of the layout, and puts it back. */
  get ignore(): boolean {
    return this.#ignore;
  }
  set ignore(ignore: boolean) {
    this.#ignore = ignore;
    this.contentResized();
  }
  /** One that doesn't takes no room and no spacing. */
  get counts(): boolean {
    const content = this.#content;
    return !this.ignore && !this.isDisposed && !content?.isDisposed && !(this.collapseEmptyText && content && isEmptyText(content));
  }

  info(axis: 0 | 1, width = Infinity): SegmentInfo {
    const side = axis ? 'height' : 'width';
    const own = this.prefferedSize[side] || (this.#content?.measure?.(width) ?? this.#window ?? this.#content?.boxSize ?? nothing)[side];
    const prefferedSize = Math.max(own, this.minimumSize[side]);
    const minimumSize = this.minimumFromPreffered ? prefferedSize : this.minimumSize[side];
    return { minimumSize, prefferedSize, freeSpacePart: this.freeSpacePart[axis ? 'y' : 'x'] };
  }

  setElementRect(cell: Rectangle): void {
    const content = this.#content;
    if (!content) return;
    const { x, y, width, height } = content.measure || this.#window ? { ...cell, x: 0, y: 0 } : content.boundingRect;
    if (this.#window && content.finish?.scissor) content.refine({ scissor: { x, y, width, height } });
    content.place(cell.x - x + content.pivotX * width, cell.y - y + content.pivotY * height, width, height);
  }
}

registerProperties(
  LayoutGroupNode,
  {
    Strategy: choice('strategy', strategies),
    Padding: ['RECTANGLE', 'padding'],
    Spacing: ['SIZE', 'spacing'],
    HAlignment: choice('alignX', alignments),
    VAlignment: choice('alignY', alignments),
  },
  (group) => group.invalidate(),
);
registerProperties(
  LayoutElementNode,
  {
    MinSize: ['SIZE', 'minimumSize'],
    PreferredSize: ['SIZE', 'prefferedSize'],
    FreeSpacePart: ['VECTOR_2D', 'freeSpacePart'],
    MinimumFromPref: ['BOOL', 'minimumFromPreffered'],
    CollapseEmptyText: ['BOOL', 'collapseEmptyText'],
    Ignore: ['BOOL', 'ignore'],
  },
  (element) => element.contentResized(),
);
