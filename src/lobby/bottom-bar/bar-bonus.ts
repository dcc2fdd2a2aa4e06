import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Contributions } from '../contributions.ts';

/** A kind of bonus that waits on the hill of the lower bar, and what its button does. */
export interface BarBonus {
  /** By which the server calls it, such as `MEGA_BONUS`. */
  readonly id: string;
  readonly picture: string;
  /** The key of what its button says. */
  readonly caption: string;
  /** Plays it to its end. `isRestore`: an earlier game was left before that. Coins can fly from the button. */
  readonly play: (host: Host, isRestore: boolean, button: SceneNode) => Promise<unknown>;
}
export const barBonuses = perSession(() => new Contributions<BarBonus>());
