import { logger } from '../../runtime/log.ts';
import { type Player, start, type Step } from '../../runtime/steps.ts';
import type { SceneNode } from '../nodes/node.ts';

const log = logger('Motion');

/** One movement of a node at a time: a new one takes over from the last. */
export class Motion implements Player {
  #run = 0;

  constructor(private readonly node: SceneNode) {}

  play(step: Step): void {
    const run = ++this.#run;
    const action = start(step, this);
    this.node.animate((ms) => run !== this.#run || action.tick(ms) !== false);
  }
  report(error: unknown): void {
    log.error(`"${this.node.id}" can't move`, error);
  }
}
