import type { Game } from '../game/game.ts';
import { layOut } from '../layout/layout.ts';
import { inheritAs } from './inheritance.ts';
import { SceneNode } from './node.ts';
import { choice, copied, registerProperties } from './properties.ts';
import { calculateScale, type StretchMode, stretchModes } from './stretch.ts';
import type { Rectangle, Size } from './values.ts';

/** `x` and `y` are left and top, `width` and `height` right and bottom. */
type Padding = Rectangle;
const none: Padding = { x: 0, y: 0, width: 0, height: 0 };

/** What a notch or the home bar covers. */
const defaultPadding = ({ safeArea: { left, top, right, bottom } }: Game): Padding => ({ x: left, y: top, width: right, height: bottom });

const inside = (box: Size & Partial<Rectangle>, padding: Padding): Rectangle => ({
  x: (box.x ?? 0) + padding.x,
  y: (box.y ?? 0) + padding.y,
  width: Math.max(0, box.width - padding.x - padding.width),
  height: Math.max(0, box.height - padding.y - padding.height),
});

/** Fills its parent, up to its own padding and that of the device. */
export class PaddingNode extends SceneNode {
  padding = none;
  ignoreDefaultPadding = false;
  #room = '';

  constructor(game: Game) {
    super(game);
    this.afterAnimations(() => this.#fit());
  }

  /** Nothing tells a node that its parent has another size, so it looks in every frame. */
  #fit(): void {
    if (!this.parent) return;
    const device = this.ignoreDefaultPadding ? none : defaultPadding(this.game);
    const { x, y, width, height } = inside(inside(this.parent.boxSize, device), this.padding);
    const room = String([x, y, width, height]);
    if (room === this.#room) return;
    this.#room = room;
    this.place(x + this.pivotX * width, y + this.pivotY * height, width, height);
    layOut(this);
    for (const inner of this.all(PaddingNode)) inner.#fit();
  }
}

/** Its box is a screen for which a scene was drawn. It is stretched to the real one, wherever its parent is. */
export class ProjectionNode extends SceneNode {
  mode: StretchMode = 'fit';
  applyDefaultPadding = false;
  #scale = 1;

  constructor(game: Game) {
    super(game);
    const projection = () => {
      const room = inside(game.screen.boxSize, this.applyDefaultPadding ? defaultPadding(game) : none);
      const { width, height } = this.width * this.height > 0 ? this : room;
      const scale = calculateScale(this.mode, 'both', room, { width, height });
      const [x, y] = [room.x + (room.width - width * scale.x) / 2, room.y + (room.height - height * scale.y) / 2];
      return { a: scale.x, b: 0, c: 0, d: scale.y, x, y };
    };
    inheritAs(this, projection);
    let before = '';
    this.afterAnimations(() => {
      const seen = projection();
      const now = String(Object.values(seen));
      if (now === before) return;
      before = now;
      this.#scale = Math.max(seen.a, seen.d);
      game.stage.bend(this);
      this.repaintAll();
    });
  }

  override get density(): number {
    return this.#scale * this.game.density;
  }
}

registerProperties(PaddingNode, { Padding: copied('RECTANGLE', 'padding'), IgnoreDefaultPadding: ['BOOL', 'ignoreDefaultPadding'] });
registerProperties(ProjectionNode, {
  ProjectionSizeMode: choice('mode', stretchModes),
  ApplyDefaultPadding: ['BOOL', 'applyDefaultPadding'],
});
