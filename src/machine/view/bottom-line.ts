import type { SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Reels } from '../reels/reels.ts';
import type { IconPicture } from './icon-view.ts';

/** A line of small symbols under the reels, which tell what is coming while their reel runs. */
export class BottomLine {
  readonly #icons = new Map<number, number>(); // by reel

  constructor(
    private readonly root: SceneNode,
    private readonly offsets: readonly number[],
    private readonly pictureOf: IconPicture,
  ) {}

  /** One whose reel stands keeps what it has shown last. */
  update({ lanes }: Reels): void {
    for (const { reel, line = 0, drum } of lanes) {
      if (line > 0 || (drum.stands && this.#icons.has(reel))) continue;
      const icon = drum.incoming(drum.stands ? 0 : (this.offsets[reel] ?? 0))?.icon;
      if (icon === undefined || icon === this.#icons.get(reel)) continue;
      this.#icons.set(reel, icon);
      const node = this.root.findAs(SpriteNode, `bottomLine_${reel}`);
      if (node) node.shown = this.pictureOf(icon, false);
    }
  }
}
