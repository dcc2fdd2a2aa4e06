import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { forever, tween } from '../../runtime/steps.ts';

const [swing, roundMs] = [15, 3000];

/** How far below its place a box floats after a part of a round that began at this angle. */
export const floatAt = (part: number, startAngle: number): number =>
  swing * (Math.sin(part * 2 * Math.PI + startAngle) - Math.sin(startAngle));

/** Lets a box rise and sink. `stop` lets it come to rest where that is not seen: on its way down, in the upper half. */
export function floatingBox(host: Host, node: SceneNode, startAngle: number): { stop(): void } {
  const motion = host.child();
  let mustStop = false;
  const move = tween(roundMs, (part) => {
    const y = floatAt(part, startAngle);
    const isAbove = Math.sin(part * 2 * Math.PI + startAngle) < 0;
    if (mustStop && isAbove && y > node.y) motion.end();
    else node.y = y;
  });
  motion.start((me) => me.animate(forever(move)));
  return { stop: () => void (mustStop = true) };
}
