import type { Game } from '../../../src/engine/game/game.ts';
import type { SceneNode } from '../../../src/engine/nodes/node.ts';
import { ParticleSystemNode } from '../../../src/engine/particles/particle-node.ts';
import { plainEmitter } from '../../../src/engine/particles/records.ts';
import { getKeyFrames } from '../../../src/engine/particles/resource.ts';
import type { Picture } from '../../../src/engine/render/texture.ts';
import type { Scene } from '../scenes.ts';

/** The engine's own emitter, for scenes with one. */
export function emitterOf(game: Game, { nodes, emitter }: Scene, frames: readonly Picture[]): SceneNode {
  const { lifeMs, speed, scale } = emitter!;
  const plain = plainEmitter();
  const settings = {
    ...plain,
    emitterEnvironment: { ...plain.emitterEnvironment, emissionRate: (nodes.length * 1000) / lifeMs },
    emitter: { ...plain.emitter, lifeTime: lifeMs, angleVariance: 180, speed: speed / 2, speedVariance: speed / 2 },
    startSize: { x: scale, y: scale },
    endSize: { x: 2 * scale, y: 2 * scale },
    endRotateVariance: 230,
    endColor: { r: 1, g: 1, b: 1, a: 0 },
    startFrame: frames.length / 2,
    startFrameVariance: frames.length / 2,
  };
  const node = Object.assign(new ParticleSystemNode(game), { x: nodes[0]!.x, y: nodes[0]!.y });
  node.assets = { picture: () => ({ ...frames[0]!, frames }) } as never;
  const without = { colorMask: undefined, turbulenceMap: undefined, birthIndex: -1, deathIndex: -1, particlesFlags: 0 };
  node.load([{ ...without, emitter: settings, keyFrames: getKeyFrames(settings), capacity: nodes.length, sprite: 'cells' }]);
  return node;
}
