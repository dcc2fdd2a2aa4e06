import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { loadScene } from '../views/view.ts';

/** The scenes of an engine. Each is made when a script first names it, and stays until it is released. */
export class ArtResources {
  readonly paths = new Map<string, string>();
  readonly #roots = new Map<string, SceneNode>();
  readonly #loading = new Map<string, Promise<unknown>>();

  constructor(
    private readonly host: Host,
    private readonly folder: string,
    given: Readonly<Record<string, SceneNode>>,
  ) {
    for (const [resId, root] of Object.entries(given)) this.#roots.set(resId, root);
  }

  /** One more of that scene. */
  async create(resId: string, owner = this.host): Promise<SceneNode> {
    const path = this.paths.get(resId);
    if (!path) throw new Error(`There is no resource "${resId}". Known are ${[...this.paths.keys()].join(', ')}`);
    return loadScene(owner, `${this.folder}/${path}`);
  }

  /** Gives nothing when the scene of that address is there already, so that the caller need not wait. */
  load(address: string): Promise<unknown> | undefined {
    const resId = address.split('.')[0]!;
    if (this.#roots.has(resId)) return undefined;
    const loading =
      this.#loading.get(resId) ??
      this.create(resId)
        .then((root) => this.#roots.set(resId, root))
        .finally(() => this.#loading.delete(resId));
    this.#loading.set(resId, loading);
    return loading;
  }

  /** "popup.panel.title": each id is looked for below the node before it. */
  find(address: string): SceneNode {
    const [resId, ...ids] = address.split('.');
    const root = this.#roots.get(resId!);
    const node = ids.length > 0 ? root?.find(ids.join('/')) : root;
    if (!node) throw new Error(`There is no node "${address}"`);
    return node;
  }

  release(resId: string): void {
    if (!this.paths.has(resId)) return;
    this.#roots.get(resId)?.dispose();
    this.#roots.delete(resId);
  }
}
