import { curves } from '../../engine/actions/easing.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Rectangle } from '../../engine/nodes/values.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { move, par, type Step } from '../../runtime/steps.ts';
import type { Reels } from '../reels/reels.ts';

import { spriteIn } from './cell-view.ts';

/** Which picture an icon has; the smeared one while its reel runs. */
export type IconPicture = (icon: number, isSmeared: boolean) => Picture | undefined;

export const gap = 8; // units between two reels
const smearedFrom = 8; // cells a second
const drawnFor = { width: 150, height: 138 }; // the cell in which symbols have their own size

/** Draws the reels of one field: a column of pictures for each, which its reel moves. */
export class ReelsView {
  readonly #columns: readonly (readonly SpriteNode[])[];
  #width = 0; // for which the columns are arranged

  constructor(
    private readonly field: SceneNode,
    private readonly reels: Reels,
    private readonly pictureOf: IconPicture,
  ) {
    this.#columns = reels.all.map(({ rows }) =>
      Array.from({ length: rows + 2 }, () => {
        const sprite = new SpriteNode(field.game);
        field.add(sprite);
        return sprite;
      }),
    );
    field.clip = true;
  }

  /** A cell within the field, by its middle. */
  cellAt(reel: number, row: number): Rectangle {
    const { all } = this.reels;
    const width = (this.field.width + gap) / all.length - gap;
    const height = this.field.height / all[reel]!.rows;
    return { x: reel * (width + gap) + width / 2, y: (row + 0.5) * height, width, height };
  }

  /** How much smaller than drawn the symbols are. */
  get scale(): number {
    const { width, height } = this.cellAt(0, 0);
    return Math.min(width / drawnFor.width, height / drawnFor.height);
  }

  /** The field has got another size since it was last drawn. */
  get isStale(): boolean {
    return this.#width !== this.field.width;
  }

  draw(): void {
    if (this.isStale) this.#arrange();
    this.reels.all.forEach((reel, i) => {
      const column = this.#columns[i]!;
      const height = this.field.height / reel.rows;
      const isSmeared = reel.speed > smearedFrom;
      for (let index = Math.floor(reel.at) + 1; index > reel.at - reel.rows - 1; index--) {
        const sprite = column[index % column.length]!;
        sprite.y = (reel.at - index - reel.above(index) + 0.5) * height;
        const picture = this.pictureOf(reel.icon(index), isSmeared);
        if (sprite.shown !== picture) sprite.shown = picture;
      }
    });
  }

  /** A spark of light crosses one of the symbols. */
  get glint(): Step {
    const [reel, row] = [this.reels.all.length, this.reels.all[0]!.rows].map((count) => Math.floor(Math.random() * count));
    const { x, y, width, height } = this.cellAt(reel!, row!);
    const spark = spriteIn(this.field, this.field.game.content.picture('fx/glint'), { x, y: y - height * 0.28, scale: 0 });
    const flash = [move(spark, { scale: 1.2 * this.scale }, 280, curves.out), move(spark, { scale: 0 }, 320, curves.in)];
    return [par(flash, move(spark, { x: x + width * 0.26, y: y - height * 0.16, angle: 90 }, 600)), () => spark.dispose()];
  }

  #arrange(): void {
    this.#width = this.field.width;
    const { scale } = this;
    this.#columns.forEach((column, reel) => {
      for (const sprite of column) Object.assign(sprite, { x: this.cellAt(reel, 0).x, scale });
    });
  }
}
