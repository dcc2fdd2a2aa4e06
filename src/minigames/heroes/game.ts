import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import type { HeroGameReward } from './server.ts';

/** What both games do with the server. */
export interface HeroGamePlay {
  /** Plays the player's choice, or without one leaves it to chance. The server pays at once. */
  readonly play: (selection?: number) => Promise<HeroGameReward>;
  /** Lets the rewards fly out of a node, and the balance count up. */
  readonly collect: (host: Host, from: SceneNode, won: HeroGameReward) => Promise<unknown>;
}
