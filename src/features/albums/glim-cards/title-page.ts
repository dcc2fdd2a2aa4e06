/** The name of an album comes along from the cover that the player has tapped, and folds away in the open book. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { easeIn, move, par } from '../../../runtime/steps.ts';

const log = logger('AlbumViewV2', Category.FEATURE);

/** Where the name stood on the cover, in units of the screen. */
export interface TitleTransform {
  readonly angle: number;
  readonly scale: number;
  readonly position: Vector2D;
}
export function titleTransformOf(title: SceneNode): TitleTransform {
  const { a, b } = title.worldTransform();
  return { angle: (Math.atan2(b, a) * 180) / Math.PI, scale: Math.hypot(a, b), position: title.toScreen(title.origin) };
}

const foldMs = 250;
export async function foldTitle(host: Host, title: SceneNode, { angle, scale, position }: TitleTransform): Promise<void> {
  log.info(`Title transform sync: angle=${angle}, scale=${scale}, pos=(${position.x}, ${position.y})`);
  const space = title.parent!;
  const [from, to] = [title.toScreen(title.origin), position].map((point) => space.fromScreen(point)) as [Vector2D, Vector2D];
  Object.assign(title, { angle, scaleX: scale, scaleY: scale, x: title.x + to.x - from.x, y: title.y + to.y - from.y, visible: true });
  await host.animate(
    par(
      move(title, { scaleY: 0.3, angle: 0 }, foldMs, easeIn),
      move(title, { alpha: 0.3 }, foldMs, (part) => part ** 5),
    ),
  );
  title.visible = false;
}
