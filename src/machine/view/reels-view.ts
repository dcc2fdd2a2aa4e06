import type { SceneNode } from '../../engine/nodes/node.ts';
import { SpriteNode } from '../../engine/nodes/sprite.ts';
import type { Picture } from '../../engine/render/texture.ts';
import type { Reels } from '../reels/reels.ts';

/** Which picture an icon has; the smeared one while its reel runs. */
export type IconPicture = (icon: number, isSmeared: boolean) => Picture | undefined;

export const gap = 8; // units between two reels
const smearedFrom = 8; // cells a second
const drawnFor = { width: 150, height: 138 }; // the cell in which symbols have their own size

/** Draws the reels of one field: a column of pictures for each, which its reel moves. */
export class ReelsView {
  /** The size of one cell. */
  readonly cell: { readonly width: number; readonly height: number };
  /** How much smaller than drawn the symbols are. */
  readonly scale: number;
  readonly #columns: readonly (readonly SpriteNode[])[];

  constructor(
    field: SceneNode,
    private readonly reels: Reels,
    private readonly pictureOf: IconPicture,
  ) {
    const { all } = reels;
    const rows = all[0]!.rows;
    this.cell = { width: (field.width + gap) / all.length - gap, height: field.height / rows };
    this.scale = Math.min(this.cell.width / drawnFor.width, this.cell.height / drawnFor.height);
    this.#columns = all.map((_, reel) =>
      Array.from({ length: rows + 2 }, () => {
        const sprite = new SpriteNode(field.game);
        sprite.x = this.placeOf(reel, 0).x;
        sprite.scale = this.scale;
        field.add(sprite);
        return sprite;
      }),
    );
    field.clip = true;
  }

  /** The middle of a cell, within the field. */
  placeOf(reel: number, row: number): { readonly x: number; readonly y: number } {
    const { width, height } = this.cell;
    return { x: reel * (width + gap) + width / 2, y: (row + 0.5) * height };
  }

  /** Once after every tick that has moved a reel. */
  draw(): void {
    const { height } = this.cell;
    this.reels.all.forEach((reel, i) => {
      const column = this.#columns[i]!;
      const isSmeared = reel.speed > smearedFrom;
      for (let index = Math.floor(reel.at) + 1; index > reel.at - reel.rows - 1; index--) {
        const sprite = column[index % column.length]!;
        sprite.y = (reel.at - index - reel.above(index) + 0.5) * height;
        const picture = this.pictureOf(reel.icon(index), isSmeared);
        if (sprite.shown !== picture) sprite.shown = picture;
      }
    });
  }
}
