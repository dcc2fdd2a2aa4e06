import type { SceneNode } from '../nodes/node.ts';
import { RECORD, Table } from './table.ts';

/** Records of one look. */
export const LOOK = 4;
const SIZE = LOOK * RECORD;
/** Larger than any screen. */
const far = 1e6;

interface Clip {
  readonly node: SceneNode | undefined;
  readonly outer: number;
}

/** The node that cuts off, and the look of its parent. */
interface Clip {
  readonly node: SceneNode | undefined;
  readonly outer: number;
}

/**
 * How nodes are drawn beyond place and colour: where they are cut off and whether they shine. A node hands its look on
 * to all that lies in it. In the table, a look is: the corners that it shows (in units of the screen), 1 for light.
 */
export class Looks {
  readonly table = new Table();
  /** By look: the node that cuts off, and the look of its parent. */
  readonly #clips: Clip[] = [];

  constructor() {
    this.clear();
  }

  /** Only the plain look is left: 0. */
  clear(): void {
    this.#clips.length = 0;
    this.#add({ node: undefined, outer: 0 }, 0);
    this.table.floats.set([-far, -far, far, far]);
  }

  /** The look of a node that lies in one with this look. */
  within(outer: number, node: SceneNode): number {
    const { blend, clip } = node;
    const isLight = this.table.ints[outer * SIZE + 4]!;
    const light = blend === undefined ? isLight : Number(blend === 'add');
    if (!clip && light === isLight) return outer;
    return this.#add({ node: clip ? node : undefined, outer }, light);
  }

  #add(clip: Clip, light: number): number {
    const look = this.#clips.push(clip) - 1;
    this.table.grow((look + 1) * LOOK);
    this.table.ints[look * SIZE + 4] = light;
    this.table.touch(look * LOOK, (look + 1) * LOOK);
    return look;
  }

  /** Where nodes cut off now; `world` has their places. */
  settle(world: Table): void {
    const { floats } = this.table;
    for (let look = 1; look < this.#clips.length; look++) {
      const { node, outer } = this.#clips[look]!;
      let [left, top, right, bottom] = [-far, -far, far, far];
      if (node) {
        const at = node.slot * RECORD;
        const [a, b, c, d] = [world.floats[at]!, world.floats[at + 1]!, world.floats[at + 2]!, world.floats[at + 3]!];
        const { width, height } = node;
        left = world.floats[at + 4]! + Math.min(0, a * width) + Math.min(0, c * height);
        right = world.floats[at + 4]! + Math.max(0, a * width) + Math.max(0, c * height);
        top = world.floats[at + 5]! + Math.min(0, b * width) + Math.min(0, d * height);
        bottom = world.floats[at + 5]! + Math.max(0, b * width) + Math.max(0, d * height);
      }
      const box = look * SIZE;
      const around = outer * SIZE;
      this.#set(box, Math.max(left, floats[around]!));
      this.#set(box + 1, Math.max(top, floats[around + 1]!));
      this.#set(box + 2, Math.min(right, floats[around + 2]!));
      this.#set(box + 3, Math.min(bottom, floats[around + 3]!));
    }
  }
  #set(at: number, value: number): void {
    const { floats } = this.table;
    const before = floats[at];
    floats[at] = value;
    if (floats[at] !== before) this.table.touch(at >> 3, (at >> 3) + 1);
  }
}
