/**
 * Skeletons in the sources of scenes. All places are those in the figure's box, as it stands at rest.
 *
 *   const cat = new SkeletonBuilder('cat', 200, 160)
 *     .bone('body', 100, 140)
 *     .bone('tail', 160, 120, 'body')
 *     .picture('tail', 'Cat/tail', [150, 40, 50, 90], 'tail')
 *     .animation('wag', { tail: { angle: [[0, 0], [300, 20], [600, 0]] } });
 *
 *   skeleton(cat, { state: 'idle', states: { idle: setAnimation('wag', { loop: true }) } })
 */

import { range } from '../../runtime/numbers.ts';
import { byKind, type Look, type SourceNode, type Step } from '../scenes/source.ts';
import type { AtlasFile, BoneData, BoneProperty, Curve, MeshData, SkeletonFile, SlotData, TimelineData } from './data.ts';
import { pack } from './packing.ts';
// oxlint-disable-next-line import/no-unassigned-import -- the compiler needs its kinds
import './add-on.ts';

type Box = readonly [left: number, top: number, width: number, height: number];
/** How much each bone counts at a point. They needn't add up to 1. */
type Weights = (x: number, y: number) => Readonly<Record<string, number>>;
/** Milliseconds. They go smoothly from one to the next unless said. */
type Keys<T> = readonly (readonly [ms: number, value: T, curve?: Curve])[];
type Moves = { readonly [P in BoneProperty | 'alpha']?: Keys<number> } & { readonly attachment?: Keys<string> };

interface PictureOptions {
  readonly skin?: string;
  /** What animations call it; the slot's name unless said. The first one of a slot is shown at rest. */
  readonly name?: string;
  /** Across and down, for a picture that bends. */
  readonly cells?: readonly [number, number];
}

export class SkeletonBuilder {
  readonly #bones: (BoneData & { readonly at: readonly [number, number] })[] = [];
  readonly #slots: SlotData[] = [];
  readonly #skins: Record<string, Record<string, Record<string, MeshData>>> = {};
  readonly #animations: Record<string, TimelineData[]> = {};
  readonly pictures = new Set<string>();

  constructor(
    readonly name: string,
    readonly width: number,
    readonly height: number,
  ) {}

  #place(bone: string): number {
    const index = this.#bones.findIndex(({ name }) => name === bone);
    if (index < 0) throw new Error(`The skeleton "${this.name}" has no bone "${bone}" yet.`);
    return index;
  }

  /** It turns and grows round this point. */
  bone(name: string, x: number, y: number, parent?: string): this {
    const [left, top] = parent ? this.#bones[this.#place(parent)]!.at : [0, 0];
    this.#bones.push({ name, x: x - left, y: y - top, at: [x, y], ...(parent && { parent }) });
    return this;
  }

  /** In front of the slots before it. It hangs on one bone, or bends between several. */
  picture(slot: string, region: string, [left, top, width, height]: Box, on: string | Weights, options: PictureOptions = {}): this {
    const { skin = 'default', name = slot, cells: [across, down] = [1, 1] } = options;
    const points = range((across + 1) * (down + 1));
    const vertices = points.map((i) => {
      const [u, v] = [(i % (across + 1)) / across, Math.floor(i / (across + 1)) / down];
      return { u, v, bones: this.#hung(left + u * width, top + v * height, on) };
    });
    const faces = points
      .slice(0, -across - 1)
      .flatMap((i) => (i % (across + 1) < across ? [[i, i + 1, i + across + 1, i + across + 2]] : []));
    if (!this.#slots.some((known) => known.name === slot)) this.#slots.push({ name: slot, attachment: name });
    ((this.#skins[skin] ??= {})[slot] ??= {})[name] = { region, width, height, vertices, faces };
    this.pictures.add(region);
    return this;
  }

  #hung(x: number, y: number, on: string | Weights): MeshData['vertices'][number]['bones'] {
    const weights = Object.entries(typeof on === 'string' ? { [on]: 1 } : on(x, y)).filter(([, weight]) => weight > 0);
    const all = weights.reduce((sum, [, weight]) => sum + weight, 0);
    return weights.map(([bone, weight]) => {
      const { at } = this.#bones[this.#place(bone)]!;
      return [this.#place(bone), x - at[0], y - at[1], weight / all];
    });
  }

  /** By the names of bones, and for `alpha` and `attachment` by those of slots. */
  animation(name: string, moves: Readonly<Record<string, Moves>>): this {
    this.#animations[name] = Object.entries(moves).flatMap(([moved, properties]) =>
      Object.entries<Keys<unknown>>(properties).map(([property, keys]) => {
        const owner = property === 'alpha' || property === 'attachment' ? 'slot' : 'bone';
        return { [owner]: moved, property, keys: keys.map(([ms, value, curve = 'smooth']) => [ms / 1000, value, curve]) } as never;
      }),
    );
    return this;
  }

  get file(): SkeletonFile {
    const { name, width, height } = this;
    const bones = this.#bones.map(({ at: _at, ...bone }) => bone);
    return { name, width, height, bones, slots: this.#slots, skins: this.#skins, animations: this.#animations };
  }
  /** Each picture is a page: the packages have packed them already. */
  get atlas(): AtlasFile {
    return { pages: [...this.pictures].map((path) => ({ path, regions: { [path]: [0, 0, 1, 1] } })) };
  }
}

export function skeleton(figure: SkeletonBuilder, look: Look = {}): SourceNode {
  const [SkeletonName, AtlasName] = [`${figure.name}.skeleton`, `${figure.name}.pages`];
  return byKind('skeletonFormat', {
    size: [figure.width, figure.height],
    ...look,
    properties: { SkeletonName, AtlasName, DataFormat: 'Binary' },
    files: { [SkeletonName]: pack(figure.file), [AtlasName]: new TextEncoder().encode(JSON.stringify(figure.atlas)) },
    pictures: [...figure.pictures],
  });
}

interface Playing {
  readonly track?: number;
  readonly loop?: boolean;
  readonly mixMs?: number;
  readonly delayMs?: number;
}
const playing =
  (kind: 'setSkeletonAnimation' | 'addSkeletonAnimation') =>
  (name: string, { track = 0, loop = false, mixMs = 0, delayMs = 0 }: Playing = {}): Step => ({
    do: 'skeleton',
    action: { kind, name, duration: 0, track, loop, mixDuration: mixMs, delay: delayMs },
  });

/** Plays an animation, and lasts as long as that does. An empty name lets the track fade out. */
export const setAnimation = playing('setSkeletonAnimation');
/** The same after what the track is playing. */
export const addAnimation = playing('addSkeletonAnimation');
