import { curves } from '../../engine/actions/easing.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Rectangle } from '../../engine/nodes/values.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import { move, par, type Step, wait } from '../../runtime/steps.ts';

/** A picture in the middle of its parent. */
export function spriteIn(parent: SceneNode, picture: Picture | undefined, look: Partial<SpriteNode> = {}): SpriteNode {
  const sprite = new SpriteNode(parent.game);
  parent.add(sprite);
  sprite.shown = picture;
  return Object.assign(sprite, { x: parent.width / 2, y: parent.height / 2 }, look);
}

/** A symbol above the reels, where nothing cuts it off: it jumps when it wins, flies away, or stays while the reels turn beneath it. */
export class CellView extends SceneNode {
  readonly #light: SpriteNode;
  readonly #icon: SpriteNode;
  #value: TextNode | undefined;

  constructor(
    into: SceneNode,
    { x, y, width, height }: Rectangle,
    icon: Picture | undefined,
    private readonly size: number,
  ) {
    super(into.game);
    into.add(this);
    Object.assign(this, { x, y, width, height });
    this.#light = spriteIn(this, this.game.content.picture('ui/win-cell'), { width, height, alpha: 0 });
    this.#icon = spriteIn(this, icon, { scale: size });
  }

  /** The screen was turned: its cell lies elsewhere, and symbols have another size. */
  moveTo({ x, y }: Rectangle, size: number): void {
    Object.assign(this, { x, y, scale: size / this.size });
  }

  /** Written over the symbol, such as what a coin is worth. */
  set text(text: string) {
    if (!this.#value) {
      this.#value = new TextNode(this.game, { style: this.game.content.style('label'), fontSize: 30 * this.size });
      this.add(this.#value);
      Object.assign(this.#value, { x: this.width / 2, y: this.height / 2 });
    }
    this.#value.text = text;
  }

  /** What it does in the states that every symbol has; in others it just lies there. */
  play(state: string): Step {
    const [light, icon, size] = [this.#light, this.#icon, this.size];
    const jump = (scale: number) => move(icon, { scale: size * scale }, 250, curves.spring);
    if (state === 'win') return [par(move(light, { alpha: 1 }, 120), jump(1.12)), wait(580), jump(1)];
    if (state === 'land') return [() => void (icon.scale = size * 1.3), jump(1)];
    if (state === 'fly') return [jump(1.25), move(icon, { scale: size * 0.45 }, 480)];
    if (state === 'collect') return [par(move(light, { alpha: 1 }, 80), jump(1.2)), par(move(light, { alpha: 0 }, 200), jump(1))];
    return undefined;
  }
}
