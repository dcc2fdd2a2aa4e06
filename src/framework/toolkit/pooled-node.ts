import { Game } from '../../engine/game/game.ts';
import { byHand, SceneNode } from '../../engine/nodes/node.ts';

export interface NodePool {
  take(): SceneNode;
  giveBack(node: SceneNode): void;
}

/** Shows a node of a pool, at that node's size, and gives it back when the holder is disposed of. */
export class PooledNodeHolder extends SceneNode {
  #giveBack: (() => void) | undefined;

  constructor(game: Game, pool: NodePool) {
    super(game);
    const node = pool.take();
    this.layout = byHand;
    this.place(0, 0, node.width, node.height);
    this.add(node);
    this.#giveBack = () => {
      node.remove();
      pool.giveBack(node);
    };
  }

  override dispose(): void {
    this.#giveBack?.();
    this.#giveBack = undefined;
    super.dispose();
  }
}
