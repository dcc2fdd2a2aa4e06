/** What a skeleton file says. Both formats hold this tree: one as JSON, the other packed. Times are seconds, angles degrees. */

/** The numbers of a bone. */
export const boneProperties = ['x', 'y', 'angle', 'scaleX', 'scaleY'] as const;
export type BoneProperty = (typeof boneProperties)[number];

/** In the units of its parent, which stands before it. */
export type BoneData = { readonly name: string; readonly parent?: string } & { readonly [P in BoneProperty]?: number };

/** A place for one picture at a time. Later ones are in front. */
export interface SlotData {
  readonly name: string;
  readonly attachment?: string;
  readonly alpha?: number;
}

/** A picture that hangs on bones. */
export interface MeshData {
  /** Its name in the atlas, and the units that the whole of it would cover. */
  readonly region: string;
  readonly width: number;
  readonly height: number;
  /** `u` and `v` are shares of the picture. A vertex lies where its bones put it, by their weights. */
  readonly vertices: readonly {
    readonly u: number;
    readonly v: number;
    readonly bones: readonly (readonly [bone: number, x: number, y: number, weight: number])[];
  }[];
  /** Triangles, or quads with their upper two corners first. */
  readonly faces: readonly (readonly number[])[];
}

/** How it goes on from a key to the next. */
export type Curve = 'linear' | 'smooth' | 'step';
export type Key<T> = readonly [time: number, value: T, curve?: Curve];

/** Places and angles are added to the setup pose, scales multiplied with it. An empty name takes the attachment away. */
export type TimelineData =
  | { readonly bone: string; readonly property: BoneProperty; readonly keys: readonly Key<number>[] }
  | { readonly slot: string; readonly property: 'alpha'; readonly keys: readonly Key<number>[] }
  | { readonly slot: string; readonly property: 'attachment'; readonly keys: readonly Key<string>[] };

export interface SkeletonFile {
  readonly name?: string;
  /** The figure's box, from whose corner the first bones count. */
  readonly width?: number;
  readonly height?: number;
  readonly bones?: readonly BoneData[];
  readonly slots?: readonly SlotData[];
  /** By skin, slot and name. What a skin lacks is looked for in "default". */
  readonly skins?: Readonly<Record<string, Readonly<Record<string, Readonly<Record<string, MeshData>>>>>>;
  readonly animations?: Readonly<Record<string, readonly TimelineData[]>>;
}

/** Regions are shares of their page: left, top, width and height. */
export interface AtlasFile {
  readonly pages: readonly {
    readonly path: string;
    readonly regions: Readonly<Record<string, readonly [number, number, number, number]>>;
  }[];
}
