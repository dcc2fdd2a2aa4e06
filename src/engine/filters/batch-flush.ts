import { SceneNode } from '../nodes/node.ts';
import { registerProperties } from '../nodes/properties.ts';

/** All that comes before it is drawn by another call than what comes after it. */
export class BatchFlushNode extends SceneNode {
  get enable(): boolean {
    return this.finish?.flushes ?? false;
  }
  set enable(flushes: boolean) {
    this.refine({ flushes });
  }
}

registerProperties(BatchFlushNode, { Enable: ['BOOL', 'enable'] });
