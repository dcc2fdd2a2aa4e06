import { type Matrix2D, multiply } from '../nodes/values.ts';
import type { AtlasRegion } from './atlas.ts';
import { boneProperties, type MeshData } from './data.ts';

export type Attachment = Omit<MeshData, 'region'> & { readonly region: AtlasRegion };

/** Attachments by slot and name. */
export class Skin {
  readonly #entries = new Map<string, Attachment>();

  constructor(readonly name: string) {}

  get(slot: number, name: string): Attachment | undefined {
    return this.#entries.get(`${slot} ${name}`);
  }
  set(slot: number, name: string, attachment: Attachment): void {
    this.#entries.set(`${slot} ${name}`, attachment);
  }

  addSkin(other: Skin): void {
    for (const [key, attachment] of other.#entries) this.#entries.set(key, attachment);
  }
  /** What a third skin has replaced meanwhile stays. */
  removeSkin(other: Skin): void {
    for (const [key, attachment] of other.#entries) if (this.#entries.get(key) === attachment) this.#entries.delete(key);
  }
}

/** How a figure stands: the numbers of all bones, then the alpha of all slots; and by slot the name of what it shows. */
export interface Pose {
  readonly numbers: number[];
  readonly attachments: string[];
}
export const copyOf = ({ numbers, attachments }: Pose): Pose => ({ numbers: [...numbers], attachments: [...attachments] });

export interface Animation {
  readonly name: string;
  /** Seconds. */
  readonly duration: number;
  /** Sets what it moves, and leaves the rest. */
  apply(pose: Pose, time: number): void;
}

/** What all skeletons of one file share. */
export interface SkeletonData {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  /** By bone; -1 for those that hang on nothing. */
  readonly parents: readonly number[];
  readonly setupPose: Pose;
  readonly skins: ReadonlyMap<string, Skin>;
  readonly defaultSkin: Skin | undefined;
  readonly animations: ReadonlyMap<string, Animation>;
}

export class Skeleton {
  pose: Pose;
  skin: Skin | undefined;

  constructor(readonly data: SkeletonData) {
    this.pose = copyOf(data.setupPose);
  }

  setToSetupPose(): void {
    this.pose = copyOf(this.data.setupPose);
  }
  setSlotsToSetupPose(): void {
    const { numbers, attachments } = copyOf(this.data.setupPose);
    this.pose = { numbers: [...this.pose.numbers.slice(0, this.#alphas), ...numbers.slice(this.#alphas)], attachments };
  }

  /** Where the slots' numbers begin. */
  get #alphas(): number {
    return this.data.parents.length * boneProperties.length;
  }

  /** By bone, from its units to the figure's. */
  worldTransforms(): Matrix2D[] {
    const bones: Matrix2D[] = [];
    for (const [bone, parent] of this.data.parents.entries()) {
      const at = bone * boneProperties.length;
      const [x = 0, y = 0, angle = 0, across = 1, down = 1] = this.pose.numbers.slice(at, at + boneProperties.length);
      const [cos, sin] = [Math.cos((angle * Math.PI) / 180), Math.sin((angle * Math.PI) / 180)];
      const own = { a: cos * across, b: sin * across, c: -sin * down, d: cos * down, x, y };
      bones.push(parent < 0 ? own : multiply(bones[parent]!, own));
    }
    return bones;
  }

  /** What the slots show, from back to front. */
  shown(): { readonly attachment: Attachment; readonly alpha: number }[] {
    return this.pose.attachments.flatMap((name, slot) => {
      const attachment = this.skin?.get(slot, name) ?? this.data.defaultSkin?.get(slot, name);
      return attachment ? { attachment, alpha: this.pose.numbers[this.#alphas + slot]! } : [];
    });
  }
}
