/*
 * Merges one skin per group into a single combined skin, which the skeleton then wears. Setting a
 * group swaps that group's former skin for the new one and resets the slots but not the bones, so
 * a figure keeps its stance. Clearing resets both.
 */
import { logger } from '../../runtime/log.ts';
import { type Skeleton, Skin } from './skeleton.ts';

const log = logger('Skeleton');

/** Lets a skeleton wear several skins at once, one of each group: a hat, and a coat. */
export class SkinGroup {
  #combined = new Skin('skin-group');
  readonly #skins = new Map<string, Skin>();

  constructor(
    public skeleton: Skeleton | undefined,
    private readonly changed?: () => void,
  ) {}

  setSkin(group: string, name: string): void {
    const { skeleton } = this;
    if (!name || !skeleton) return;
    const [skin, before] = [skeleton.data.skins.get(name), this.#skins.get(group)];
    if (!skin) return log.warn(`Skin "${name}" not found in skeleton (name): "${skeleton.data.name}"`);
    if (skin === before) return;
    this.#skins.set(group, skin);
    // The old skin goes out first: an attachment that both skins share would otherwise be added
    // and then deleted again.
    if (before) this.#combined.removeSkin(before);
    this.#combined.addSkin(skin);
    skeleton.skin = this.#combined;
    skeleton.setSlotsToSetupPose();
    this.changed?.();
  }

  /** Back to the default skin. */
  clear(): void {
    const { skeleton } = this;
    this.#skins.clear();
    this.#combined = new Skin('skin-group');
    if (!skeleton) return;
    skeleton.setToSetupPose();
    skeleton.skin = skeleton.data.defaultSkin ?? skeleton.skin;
    this.changed?.();
  }
}
