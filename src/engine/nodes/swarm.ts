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
  readonly texture: Texture;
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

  /** All pictures lie in one texture. */
  constructor(game: Game, pictures: readonly Picture[], count: number) {
    super(game);
    this.texture = pictures[0]!.texture;
    this.boxes = Float32Array.from(pictures.flatMap(boxOf));
    this.pixels = Int32Array.from(
      pictures.flatMap(({ texture, at: [x, y, width, height] }) => [pack(texture, x, y), pack(texture, x + width, y + height)]),
    );
    this.shown = new Uint8Array(count);
    this.places = new Float32Array(count * 4);
    this.colors = new Uint32Array(count).fill(WHITE);
    this.repaint();
  }

  override paint(brush: Brush): void {
    brush.swarm(this);
  }
}

/** What lies in the texture, counted from the middle of the picture's box. */
function boxOf({ at, size, offset = [0, 0], scale }: Picture): number[] {
  const [left, top] = [offset[0] - size[0] / 2, offset[1] - size[1] / 2];
  return [left, top, left + at[2] / scale, top + at[3] / scale];
}
