import type { Files } from '../platform/platform.ts';
import type { Picture } from '../render/texture.ts';

/** Pixels along each side of the small copy that is asked. */
const side = 64;

/** What a picture covers of its box. Nodes that aren't rectangles take touches by it. */
export class Shape {
  #pixels: Uint8ClampedArray | undefined;

  constructor(
    private readonly picture: Picture,
    private readonly files: Files,
  ) {}

  /** Whether there is anything to be seen, at a share of the box. */
  covers(x: number, y: number): boolean {
    this.#pixels ??= this.files.pixelsOf(this.picture, side);
    return this.#pixels[(Math.floor(y * side) * side + Math.floor(x * side)) * 4 + 3]! > 127;
  }
}
