/** The view, and the nodes in it that show nothing themselves. */

import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { copied, registerProperties } from '../nodes/properties.ts';
import { type Color, partsOf, type Size, WHITE } from '../nodes/values.ts';
import type { Brush } from '../render/quads.ts';
import { mix } from '../render/stage.ts';
import { type CameraModel, QuadBatch3D } from './batch.ts';
import { MultiLightModel } from './lights.ts';
import {
  inOrder,
  lengthOf,
  type Matrix3D,
  minus,
  moving,
  ONE,
  positionOf,
  scaling,
  times,
  transform,
  turningBy,
  UP,
  vector,
  type Vector3D,
  ZERO,
} from './math.ts';
import { type Color3D, plainLight } from './scene-file.ts';

const lightOf = (color: Color) => partsOf(color).slice(0, 3) as unknown as Color3D;

/** What a view learns of its nodes before any is drawn. The first camera counts. */
export interface Surroundings {
  camera: CameraModel | undefined;
  readonly lights: MultiLightModel;
}

/** A window on the 3D nodes that lie in it. The middle of its box is the middle of the world. */
export class View3DNode extends SceneNode {
  ambientColor: Color = WHITE;

  constructor(game: Game) {
    super(game);
    this.afterAnimations(() => this.row > 0 && this.repaint());
    this.repaint();
  }

  override paint(brush: Brush): void {
    const below = ({ children }: SceneNode, around: Color): (readonly [Node3D, Color])[] =>
      children.flatMap((node) => {
        const color = mix(around | 0, node.color | 0);
        return node instanceof Node3D && node.visible && !node.hidden ? [[node, color] as const, ...below(node, color)] : [];
      });
    const nodes = below(this, WHITE);
    const surroundings: Surroundings = { camera: undefined, lights: new MultiLightModel(lightOf(this.ambientColor)) };
    for (const [node] of nodes) node.prepare?.(surroundings);
    const batch = new QuadBatch3D(this.boxSize, surroundings.camera, surroundings.lights);
    for (const [node, color] of nodes) node.draw?.(batch, color);
    batch.paint(brush);
  }
}

/** Stands in the world of the nearest view. It is scaled and turned round its origin, which then lies at its position. */
export class Node3D extends SceneNode {
  position3D = ZERO;
  /** Degrees round each axis. */
  angle3D = ZERO;
  scale3D = ONE;
  origin3D = ZERO;
  /** The node at which a camera or light points. */
  target: SceneNode | undefined;

  get world(): Matrix3D {
    const own = inOrder(moving(times(this.origin3D, -1)), scaling(this.scale3D), turningBy(this.angle3D), moving(this.position3D));
    return this.parent instanceof Node3D ? inOrder(own, this.parent.world) : own;
  }
  protected get targetPosition(): Vector3D | undefined {
    return this.target instanceof Node3D ? positionOf(this.target.world) : undefined;
  }

  prepare?(surroundings: Surroundings): void;
  draw?(batch: QuadBatch3D, color: Color): void;
}

export class Sized3DNode extends Node3D {
  size: Size = { width: 0, height: 0 };
}

/** Looks at its target, or at the middle of the world. */
export class Camera3DNode extends Node3D {
  fov = 0;
  near = 0;
  far = 0;

  get cameraModel(): CameraModel {
    const { fov, near, far } = this;
    return { eye: positionOf(this.world), target: this.targetPosition ?? ZERO, up: UP, fov, near, far };
  }

  override prepare(surroundings: Surroundings): void {
    surroundings.camera ??= this.cameraModel;
  }
}

/** Without a target it looks along a direction, which turns with it. */
export class DirectionalCamera3DNode extends Camera3DNode {
  direction = ZERO;

  override get cameraModel(): CameraModel {
    if (this.targetPosition) return super.cameraModel;
    const ahead = lengthOf(this.direction) > 0 ? this.direction : vector(0, 0, 1);
    return { ...super.cameraModel, target: transform(this.world, ahead), up: transform(this.world, UP, 0) };
  }
}

/** Light in its `color` that falls alike everywhere: from where it stands toward its target, or toward the middle of the world. */
export class Light3DNode extends Node3D {
  override prepare({ lights }: Surroundings): void {
    lights.addDirectionLight({ direction: minus(positionOf(this.world), this.targetPosition ?? ZERO), color: lightOf(this.color) });
  }
}

/** Light in its `color` that goes out from where it stands. */
export class PointLight3DNode extends Node3D {
  override prepare({ lights }: Surroundings): void {
    lights.addPointLight({ ...plainLight(), position: positionOf(this.world), color: lightOf(this.color) });
  }
}

registerProperties(View3DNode, { AmbientColor: ['COLOR', 'ambientColor'] });
registerProperties(Node3D, {
  Angle: copied('VECTOR_3D', 'angle3D'),
  Origin: copied('VECTOR_3D', 'origin3D'),
  Position: copied('VECTOR_3D', 'position3D'),
  Scale: copied('VECTOR_3D', 'scale3D'),
});
registerProperties(Sized3DNode, { Size: copied('SIZE', 'size') });
registerProperties(Camera3DNode, { Fov: ['FLOAT', 'fov'], Near: ['FLOAT', 'near'], Far: ['FLOAT', 'far'] });
registerProperties(DirectionalCamera3DNode, { Direction: copied('VECTOR_3D', 'direction') });
