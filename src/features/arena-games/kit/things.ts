import { Game } from '../../../engine/game/game.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import type { Host } from '../../../runtime/host.ts';

interface ThingPlace {
  readonly x: number;
  readonly y: number;
  readonly angle?: number;
  readonly scale?: number;
}

/** A picture that lies or flies in a node, wherever code puts it. It goes with the host. */
export function putThing(host: Host, into: SceneNode, picture: string, place: ThingPlace): SpriteNode {
  const game = host.get(Game);
  const thing = host.own(Object.assign(new SpriteNode(game), { shown: game.content.picture(picture) }, place));
  into.add(thing);
  return thing;
}
