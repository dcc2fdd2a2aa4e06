import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { colorOf, type Vector2D } from '../../../src/engine/nodes/values.ts';
import type { SceneData } from '../../../src/engine/scenes/file.ts';
import { bodyTypes } from '../../../src/engine/scenes/physics.ts';

const at = (x: number, y: number) => ({ x, y });
const none = at(0, 0);
const polygon = (...used: Vector2D[]) => ({
  radius: 0,
  count: used.length,
  vertices: Array.from({ length: 8 }, (_, i) => used[i] ?? none) as never,
});
const body = (type: (typeof bodyTypes)[number], position: Vector2D) => ({
  bodyType: bodyTypes.indexOf(type),
  position,
  angle: 0,
  bullet: 0,
  allowSleep: 1,
  angularDamping: 0,
  angularVelocity: 0,
  fixedRotation: 0,
  gravityScale: 1,
  linearDamping: 0,
  linearVelocity: none,
});

/** A beam, and a gem that hangs from it on a rope. Each body has the shape at its own place in the list. */
export const bodies: Partial<SceneData> = {
  physicsBodyDef: [body('static', at(0, -80)), body('dynamic', at(60, 40))],
  physicsPolygonShape: [
    polygon(at(-120, -12), at(120, -12), at(120, 12), at(-120, 12)),
    polygon(at(-26, -30), at(26, -30), at(46, -6), at(0, 46), at(-46, -6)),
  ],
  physicsRopeJointDef: [{ collideConnected: 0, localAnchorA: at(0, 12), localAnchorB: at(0, -30), maxLength: 100 }],
};

/** Draws what has come back from the scene's file. */
export function outline(node: SceneNode): void {
  const { physicsBodyDef, physicsPolygonShape, physicsRopeJointDef } = node.assets.physics!();
  const on = (index: number, { x, y }: Vector2D) => at(x + physicsBodyDef[index]!.position.x, y + physicsBodyDef[index]!.position.y);
  node.paint = (brush) => {
    const line = (from: Vector2D, to: Vector2D, color: string) => {
      const steps = Math.hypot(to.x - from.x, to.y - from.y) / 2;
      for (let i = 0; i < steps; i++)
        brush.fill(from.x + ((to.x - from.x) * i) / steps - 2, from.y + ((to.y - from.y) * i) / steps - 2, 4, 4, colorOf(color));
    };
    for (const { localAnchorA, localAnchorB } of physicsRopeJointDef) line(on(0, localAnchorA), on(1, localAnchorB), '#fff');
    for (const [index, { count, vertices }] of physicsPolygonShape.entries()) {
      const color = bodyTypes[physicsBodyDef[index]!.bodyType] === 'static' ? '#60e080' : '#ffd040';
      for (let i = 0; i < count; i++) line(on(index, vertices[i]!), on(index, vertices[(i + 1) % count]!), color);
    }
  };
  node.repaint();
}
