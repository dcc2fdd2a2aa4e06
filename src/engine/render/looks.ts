import type { SceneNode } from '../nodes/node.ts';
import type { SpriteNode } from '../nodes/sprite.ts';
import type { Rectangle } from '../nodes/values.ts';
import { type ColorMatrix, compose, type Effect, matrixOf } from './effect.ts';
import {
  type Blend,
  blends,
  type cullModes,
  depthStencils,
  type EffectType,
  plainState,
  type RenderState,
  samplers,
} from './render-states.ts';
import { RECORD, Table } from './table.ts';
import { MASK_UNITS, pack, type Texture } from './texture.ts';

/** What is done to a node and to all that lies in it, beyond place and colour. */
export interface Finish extends Partial<Pick<RenderState, 'sampler' | 'depthStencil' | 'textureFunction' | 'shading' | 'isRare'>> {
  readonly clip?: boolean;
  /** A new call begins with it. */
  readonly flushes?: boolean;
  /** What `clip` leaves, in the node's units, if that isn't its box. */
  readonly scissor?: Rectangle;
  /** The part of the screen that shows the node, in the screen's units. It counts only where there is no `clip`. */
  readonly viewPort?: Rectangle;
  /** All that is drawn with from here on down: other effects and masks count for nothing. */
  readonly effects?: readonly EffectType[] | undefined;
  readonly cullMode?: (typeof cullModes)[number];
  readonly blend?: Blend | undefined;
  readonly effect?: Effect | undefined;
  readonly mask?: SpriteNode | undefined;
  /** With masks around it, `Add` shows what any of them lets through, and `Multiply` what all do. That unless said. */
  readonly maskMode?: 'Add' | 'Multiply';
  /** The mask's pixels have hard edges. */
  readonly maskNearest?: boolean;
  /** The node shows the left half of its texture, and the right half says in grey how much each pixel covers. */
  readonly hasAlphaBeside?: boolean;
}

/** Records of one look. */
export const LOOK = 4;
const SIZE = LOOK * RECORD;
/** Bits for what a look asks of the shader, beyond a plain picture. */
export const [EFFECTS, ALPHA_BESIDE, MASKS] = [1, 2, 4];

/** Where the numbers of a look are: first, in units of the screen, the corners of what it shows. */
const LIGHT = 4;
/** Counted from 1; 0 without a mask. */
const MASK_UNIT = 5;
/** The next look with a mask, of those in which this one lies. */
const MASK_AROUND = 6;
const CHANGES = 7;
const EFFECT = 8;
/** From a point of the screen to the mask's part of its texture, where that begins and where it ends. */
const MASK = 20;
const everywhere = [-1e6, -1e6, 1e6, 1e6];

interface Look extends Finish {
  readonly node?: SceneNode;
  readonly outer: number;
  /** Of its own effect and those around it. */
  matrix?: ColorMatrix | undefined;
  /** What its mask showed when the look was made, and how many masks lie around it. */
  readonly cover?: Texture | undefined;
  readonly depth: number;
  readonly state: RenderState;
}

/** A look for those who draw without its table. */
export interface LookDescription {
  /** Left, top, right and bottom of what is seen, if anything is cut off. */
  readonly window: Float32Array | undefined;
  readonly isLight: boolean;
  readonly hasAlphaBeside: boolean;
  readonly matrix: Float32Array | undefined;
  /** The inmost first. Their numbers: two rows from a point to its share of the mask, each with a side of the texture; the mask's corners there. */
  readonly masks: readonly {
    readonly texture: Texture;
    readonly numbers: number[];
    readonly isAdded: boolean;
    readonly isNearest: boolean;
  }[];
}

/** Light is mixed in by the shader, so it needs no call of its own. */
const isLight = (blend: Blend | undefined) => blend === 'add' || blend === 'nonPremultAdditiveBlend';
const fastBlends = new Set([blends.normal, blends.screen, blends.multiply]);

function stateOf(finish: Finish, around: RenderState): RenderState {
  const { blend: own, cullMode = 'Inherit', maskMode, maskNearest } = finish;
  const { sampler = around.sampler, depthStencil = around.depthStencil, shading = around.shading } = finish;
  const { textureFunction = around.textureFunction } = finish;
  const blend = !own ? around.blend : isLight(own) ? blends.normal : typeof own === 'string' ? blends[own] : own;
  const culled = cullMode === 'Inherit' ? around.cullMode : cullMode;
  const isRare =
    around.isRare ||
    Boolean(finish.isRare || shading || maskNearest) ||
    maskMode === 'Add' ||
    textureFunction === 'Add' ||
    sampler !== samplers.linear ||
    depthStencil !== depthStencils.disabled ||
    !fastBlends.has(blend);
  if (!isRare && blend === around.blend && culled === around.cullMode) return around;
  return { blend, sampler, depthStencil, cullMode: culled, textureFunction, shading, isRare };
}

const showsOther = ({ mask, cover }: Look) => mask?.shown?.texture !== cover;

const typeOfEffect = { brightness: 'BRIGHTNESS', contrast: 'CONTRAST', saturation: 'SATURATION', hue: 'HUE', add: 'COLOR_OFFSET' } as const;
function limited({ mask, ...finish }: Finish, effects: readonly EffectType[]): Finish {
  const hasMasks = effects.includes('MASK') || effects.includes('MULTI_MASK');
  return { ...finish, effects, mask: hasMasks ? mask : undefined };
}
/** Within what has `around`. */
function coloursOf(effect: Effect | undefined, around: ColorMatrix | undefined, effects: readonly EffectType[] | undefined) {
  if (!effect) return around;
  const wanted = effects ? Object.entries(effect).filter(([name]) => effects.includes(typeOfEffect[name as keyof Effect])) : undefined;
  if (wanted?.length === 0) return around;
  const own = matrixOf(wanted ? Object.fromEntries(wanted) : effect);
  return around ? compose(around, own) : own;
}

/** All ways in which nodes are finished at the moment. A node without a finish of its own has the look of its parent. */
export class Looks {
  readonly table = new Table();
  /** What any of them asks of the shader. */
  needs = 0;
  #looks: Look[] = [];
  #masked: Look[] = [];
  #isRecoloured = false;

  /** Only the plain look is left, which is 0. */
  clear(): void {
    this.#looks = [];
    this.#masked = [];
    this.needs = 0;
    this.#add({ outer: 0, depth: 0, state: plainState });
    this.table.floats.set(everywhere);
  }

  /** The look of a node that lies in one with the look `outer`. */
  within(outer: number, node: SceneNode, wanted: Finish): number {
    const around = this.#looks[outer]!;
    const effects = wanted.effects ?? around.effects;
    const finish = effects ? limited(wanted, effects) : wanted;
    const matrix = coloursOf(finish.effect, around.matrix, effects);
    const depth = around.depth + (around.cover ? 1 : 0);
    const state = stateOf(finish, around.state);
    const look = { node, outer, ...finish, blend: finish.blend ?? around.blend, matrix, depth, state, cover: finish.mask?.shown?.texture };
    if (look.mask) this.#masked.push(look);
    return this.#add(look);
  }

  /** The texture of its own mask. Masks that lie too deep in others don't count. */
  maskOf(look: number): Texture | undefined {
    const { cover, depth } = this.#looks[look]!;
    return depth < MASK_UNITS ? cover : undefined;
  }

  /** A mask shows a picture of another texture now. */
  get isOutdated(): boolean {
    return this.#masked.some(showsOther);
  }

  stateOf(look: number): RenderState {
    return this.#looks[look]!.state;
  }

  describe(look: number): LookDescription {
    const { ints, floats } = this.table;
    const { blend, matrix, hasAlphaBeside = false } = this.#looks[look]!;
    const at = look * SIZE;
    const masks = [];
    for (let index = ints[at + MASK_UNIT] ? look : ints[at + MASK_AROUND]!; index > 0; index = ints[index * SIZE + MASK_AROUND]!) {
      const { cover, depth, maskMode, maskNearest = false } = this.#looks[index]!;
      const from = index * SIZE + MASK;
      const corners = [ints[from + 6]!, ints[from + 7]!].flatMap((pixel) => [(pixel & 0xffff) / 65535, (pixel >>> 16) / 65535]);
      const numbers = [...floats.subarray(from, from + 3), cover!.width, ...floats.subarray(from + 3, from + 6), cover!.height, ...corners];
      masks.push({ texture: cover!, numbers, isAdded: maskMode === 'Add' && depth > 0, isNearest: maskNearest });
    }
    return {
      window: floats[at] === everywhere[0] ? undefined : floats.subarray(at, at + 4),
      isLight: isLight(blend),
      hasAlphaBeside,
      matrix: matrix && floats.subarray(at + EFFECT, at + MASK),
      masks,
    };
  }

  #add(look: Look): number {
    const index = this.#looks.push(look) - 1;
    this.table.grow((index + 1) * LOOK);
    const { ints } = this.table;
    const [at, around] = [index * SIZE, look.outer * SIZE];
    ints[at + LIGHT] = Number(isLight(look.blend));
    ints[at + MASK_UNIT] = this.maskOf(index) ? look.depth + 1 : 0;
    ints[at + MASK_AROUND] = ints[around + MASK_UNIT] ? look.outer : ints[around + MASK_AROUND]!;
    if (ints[at + MASK_UNIT]) this.needs |= MASKS;
    this.#colour(index);
    return index;
  }
  #colour(index: number): void {
    const { matrix, hasAlphaBeside } = this.#looks[index]!;
    const { ints, floats } = this.table;
    const at = index * SIZE;
    ints[at + CHANGES] = (matrix ? EFFECTS : 0) | (hasAlphaBeside ? ALPHA_BESIDE : 0);
    this.needs |= ints[at + CHANGES]!;
    if (matrix) floats.set(matrix, at + EFFECT);
    this.table.touch(index * LOOK, index * LOOK + LOOK);
  }

  /** Nodes that had an effect have another one, so only its numbers are written anew and not the list of what is drawn. */
  recolour(): void {
    this.#isRecoloured = true;
  }
  #recolour(): void {
    this.#isRecoloured = false;
    for (const [index, look] of this.#looks.entries()) {
      if (!look.node) continue;
      look.matrix = coloursOf(look.node.finish?.effect, this.#looks[look.outer]!.matrix, look.effects);
      this.#colour(index);
    }
  }

  /** Works out where nodes are cut off and masked now; `world` has their places. */
  settle(world: Table): void {
    if (this.#isRecoloured) this.#recolour();
    for (let look = 1; look < this.#looks.length; look++) {
      const { node, outer, clip, scissor, viewPort, mask } = this.#looks[look]!;
      const at = look * SIZE;
      if (clip) this.#cutOff(at, outer * SIZE, node!, scissor, world.floats, viewPort);
      else if (viewPort) this.#keep(at, outer * SIZE, viewPort);
      else for (let side = 0; side < 4; side++) this.#set(at + side, this.table.floats[outer * SIZE + side]!);
      if (mask?.shown) this.#cover(at + MASK, mask, world.floats);
    }
  }

  #keep(at: number, outer: number, { x, y, width, height }: Rectangle): void {
    for (const [side, edge] of [x, y, x + width, y + height].entries())
      this.#set(at + side, (side < 2 ? Math.max : Math.min)(this.table.floats[outer + side]!, edge));
  }

  /** Of a turned node, what encloses it is cut off. A viewport moves what is drawn, but not the scissor: what lies in both is seen. */
  #cutOff(
    at: number,
    outer: number,
    node: SceneNode,
    scissor: Rectangle | undefined,
    world: Float32Array,
    viewPort: Rectangle | undefined,
  ): void {
    const { slot } = node;
    const { width, height } = scissor ?? node;
    const { floats } = this.table;
    for (let axis = 0; axis < 2; axis++) {
      const across = world[slot * RECORD + axis]! * width;
      const down = world[slot * RECORD + 2 + axis]! * height;
      const inset = scissor ? world[slot * RECORD + axis]! * scissor.x + world[slot * RECORD + 2 + axis]! * scissor.y : 0;
      const corner = world[slot * RECORD + 4 + axis]! + inset;
      let [start, end] = [corner + Math.min(0, across) + Math.min(0, down), corner + Math.max(0, across) + Math.max(0, down)];
      if (viewPort) {
        const [from, length] = axis ? [viewPort.y, viewPort.height] : [viewPort.x, viewPort.width];
        const whole = node.game.screen[axis ? 'height' : 'width'];
        [start, end] = [start, end].map((place) => ((place - from) * whole) / length) as [number, number];
        [start, end] = [Math.max(start, from), Math.min(end, from + length)];
      }
      this.#set(at + axis, Math.max(floats[outer + axis]!, start));
      this.#set(at + 2 + axis, Math.min(floats[outer + 2 + axis]!, end));
    }
  }

  /** Written out: it runs for each mask in every frame. */
  #cover(at: number, { slot, width, height, shown }: SpriteNode, world: Float32Array): void {
    const { texture, at: part, size, offset, scale } = shown!;
    const from = slot * RECORD;
    const a = world[from]!;
    const b = world[from + 1]!;
    const c = world[from + 2]!;
    const d = world[from + 3]!;
    const x = world[from + 4]!;
    const y = world[from + 5]!;
    const area = a * d - b * c;
    const across = (width / size[0]) * area;
    const down = (height / size[1]) * area;
    const wide = (part[2] / scale) * across;
    const high = (part[3] / scale) * down;
    this.#set(at, d / wide);
    this.#set(at + 1, -c / wide);
    this.#set(at + 2, (c * y - d * x - (offset ? offset[0] * across : 0)) / wide);
    this.#set(at + 3, -b / high);
    this.#set(at + 4, a / high);
    this.#set(at + 5, (b * x - a * y - (offset ? offset[1] * down : 0)) / high);
    this.#set(at + 6, pack(texture, part[0], part[1]), this.table.ints);
    this.#set(at + 7, pack(texture, part[0] + part[2], part[1] + part[3]), this.table.ints);
  }

  #set(at: number, value: number, numbers: Float32Array | Int32Array = this.table.floats): void {
    const before = numbers[at];
    numbers[at] = value;
    if (numbers[at] !== before) this.table.touch(Math.floor(at / RECORD), Math.floor(at / RECORD) + 1);
  }
}
