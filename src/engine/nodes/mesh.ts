import type { Brush, Corner } from '../render/quads.ts';
import { SpriteNode } from './sprite.ts';

/** Numbers of a point: x and y as shares of the node's box, and what lies there of the picture, as shares too. */
const POINT = 4;

/** A picture on a grid of points, which goes over from one form to the next: flags, curtains, jelly. */
export class MeshNode extends SpriteNode {
  /** Points side by side, and one below the other. */
  columns = 2;
  rows = 2;
  /** Form after form, each row by row. */
  points: readonly number[] = [];
  #frame = 0;

  /** The form that it has: 1.5 is halfway from the second to the third. After the last comes the first. */
  get frame(): number {
    return this.#frame;
  }
  set frame(frame: number) {
    this.#frame = frame;
    this.repaint();
  }

  override paint(brush: Brush): void {
    const { shown, columns, rows, points, width, height } = this;
    const length = columns * rows * POINT;
    if (!shown || !(columns > 1 && rows > 1 && points.length >= length)) return;
    const form = Math.floor(this.#frame);
    const number = (at: number) => {
      const [from, to] = [points.at((form * length + at) % points.length)!, points.at(((form + 1) * length + at) % points.length)!];
      return from + (to - from) * (this.#frame - form);
    };
    const [left, top, wide, high] = shown.at;
    const corners = Array.from({ length: columns * rows }, (_, i): Corner => {
      const at = i * POINT;
      return { x: number(at) * width, y: number(at + 1) * height, u: left + number(at + 2) * wide, v: top + number(at + 3) * high };
    });
    for (let i = 0; i < corners.length - columns; i++)
      if ((i + 1) % columns > 0)
        brush.bent(shown.texture, [corners[i]!, corners[i + 1]!, corners[i + columns]!, corners[i + columns + 1]!]);
  }
}
