import type { Game } from '../game/game.ts';
import type { Brush } from '../render/quads.ts';
import { pack, type Picture, type Texture } from '../render/texture.ts';
import { SceneNode } from './node.ts';
import { WHITE } from './values.ts';

/**
 * Hundreds of small pictures that all move, such as sparks or snow, for much less than a node for each. They are only
 * numbers: change them, then call `repaint`.
 */
export class SwarmNode extends SceneNode {
  /** By picture. */
  textures: readonly Texture[] = [];
  /** By picture, what it covers at a scale of 1: left, top, right and bottom, counted from its middle. */
  readonly boxes: Float32Array;
  /** By picture, where it begins in the texture and where it ends. */
  readonly pixels: Int32Array;
  /** By piece, which of the pictures it shows. */
  readonly shown: Uint8Array;
  /** Four numbers for each piece: x and y of its middle, its scale, and its angle in degrees, clockwise. */
  readonly places: Float32Array;
  /** By piece, with its alpha. */
  readonly colors: Uint32Array;
  /** By piece, its scale from top to bottom, where that is another than from side to side. */
  heights: Float32Array | undefined;
  /** Only so many of the pieces are shown. */
  count: number;
  /** Whether pieces will have an angle. Room for that is then kept from the start. */
  turns = false;

  constructor(
    game: Game,
    private readonly pictures: readonly Picture[],
    count: number,
  ) {
    super(game);
    this.count = count;
    this.boxes = new Float32Array(pictures.length * 4);
    this.pixels = new Int32Array(pictures.length * 2);
    this.shown = new Uint8Array(count);
    this.places = new Float32Array(count * 4);
    this.colors = new Uint32Array(count).fill(WHITE);
    this.repaint();
  }

  override paint(brush: Brush): void {
    // Pictures change in place when those of a finer set come.
    if (this.textures[0] !== this.pictures[0]?.texture) this.#measure();
    brush.swarm(this);
  }

  #measure(): void {
    const { pictures } = this;
    this.textures = pictures.map(({ texture }) => texture);
    this.boxes.set(pictures.flatMap(boxOf));
    this.pixels.set(
      pictures.flatMap(({ texture, at: [x, y, width, height] }) => [pack(texture, x, y), pack(texture, x + width, y + height)]),
    );
  }
}

/** What lies in the texture, counted from the middle of the picture's box. */
function boxOf({ at, size, offset = [0, 0], scale }: Picture): number[] {
  const [left, top] = [offset[0] - size[0] / 2, offset[1] - size[1] / 2];
  return [left, top, left + at[2] / scale, top + at[3] / scale];
}
