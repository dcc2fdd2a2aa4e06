import { fills } from '../../engine/layout/layout.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { loadScene } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';

export const nodeIn = (root: SceneNode, id: string): SceneNode | undefined => (root.id === id ? root : root.find(id));

/** The scenes that a running game has loaded, by the ids of the elements that they became. */
export class Resources {
  readonly #loaded = new Map<string, Host>();

  constructor(private readonly host: Host) {}

  /** The element of that id in the scene, or the whole scene under that id. */
  async load(id: string, path: string): Promise<SceneNode> {
    const owner = this.host.child();
    const root = await loadScene(owner, path);
    this.clear(id);
    this.#loaded.set(id, owner);
    const element = nodeIn(root, id);
    if (element) return owner.own(element);
    if (!root.id) return Object.assign(root, { id });
    const around = owner.own(Object.assign(new SceneNode(root.game), { id, layout: fills }));
    around.add(root);
    return around;
  }

  clear(id: string): void {
    this.#loaded.get(id)?.end();
    this.#loaded.delete(id);
  }
}
