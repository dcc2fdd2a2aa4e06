import type { Picture } from '../render/texture.ts';

/** Pixels along each side of the small copy that is asked. */
const side = 64;

/** What a picture covers of its box. Nodes that aren't rectangles take touches by it. */
export class Shape {
  #pixels: Uint8ClampedArray | undefined;

  constructor(private readonly picture: Picture) {}

  /** Whether there is anything to be seen, at a share of the box. */
  covers(x: number, y: number): boolean {
    this.#pixels ??= pixelsOf(this.picture);
    return this.#pixels[(Math.floor(y * side) * side + Math.floor(x * side)) * 4 + 3]! > 127;
  }
}

function pixelsOf({ texture, at, size, offset = [0, 0], scale }: Picture): Uint8ClampedArray {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = side;
  const pen = canvas.getContext('2d')!;
  pen.scale(side / size[0], side / size[1]);
  pen.drawImage(texture.source as CanvasImageSource, ...at, ...offset, at[2] / scale, at[3] / scale);
  return pen.getImageData(0, 0, side, side).data;
}
