/*
 * Gathers the lights of a view and works out the colour they give to a face. Lights are added
 * before the first face is coloured, as `colorAt` uses what is there when it is called. It starts
 * from the ambient part and adds the direction light and then each point light, all through the
 * same `shine`. The sums may exceed 1, and the caller clamps them.
 */
import { dot, lengthOf, minus, unit, type Vector3D } from './math.ts';
import type { Color3D, LightRecord, Material3D } from './scene-file.ts';

export interface DirectionLightModel {
  /** Toward the light. */
  readonly direction: Vector3D;
  readonly color: Color3D;
}

/** With a `direction`, toward the light, it is a spot. */
export type PointLightModel = Omit<LightRecord, 'targetIndex' | 'type'> & { readonly position: Vector3D; readonly direction?: Vector3D };

const mostPointLights = 8;

/** All light of a view. */
export class MultiLightModel {
  readonly lightModels: PointLightModel[] = [];
  directionLightModel: DirectionLightModel | undefined;

  constructor(private readonly ambientColor: Color3D) {}

  /** Those beyond the eighth don't shine. */
  addPointLight(light: PointLightModel): void {
    if (this.lightModels.length < mostPointLights) this.lightModels.push(light);
  }
  /**
   * There is room for one, so the last one added counts.
   */
  addDirectionLight(light: DirectionLightModel): void {
    this.directionLightModel = light;
  }

  /** The colour of a face, as seen from `eye`. */
  colorAt(point: Vector3D, normal: Vector3D, eye: Vector3D, material: Material3D): number[] {
    const color = material.ambientColor.map((part, i) => part * this.ambientColor[i]!);
    const fromEye = unit(minus(point, eye));
    const shine = (toLight: Vector3D, light: Color3D, strength: number) => {
      const diffuse = Math.max(0, dot(normal, toLight));
      // Gloss is strongest where the normal lies halfway between the ways to the light and to the
      // eye. A face turned from the light gets none.
      const gloss =
        diffuse > 0 && material.shininess > 0 ? Math.max(0, dot(normal, unit(minus(toLight, fromEye)))) ** material.shininess : 0;
      for (const i of color.keys())
        color[i]! += strength * light[i]! * (diffuse * material.diffuseColor[i]! + gloss * material.specularColor[i]!);
    };
    if (this.directionLightModel) shine(unit(this.directionLightModel.direction), this.directionLightModel.color, 1);
    for (const { position, direction, color: light, constantAtt, linearAtt, quadAtt, spotCutoff, spotExp } of this.lightModels) {
      const [toLight, far] = [unit(minus(position, point)), lengthOf(minus(position, point))];
      const aim = direction ? dot(toLight, unit(direction)) : 1;
      // With a `spotCutoff` of 30 the limit is cos 30° = 0.87, so an `aim` of 0.8 is dark.
      const beam = aim < Math.cos((spotCutoff * Math.PI) / 180) ? 0 : Math.max(0, aim) ** spotExp;
      // If all three factors are 0, it divides by 1 and distance doesn't matter.
      shine(toLight, light, beam / (constantAtt + linearAtt * far + quadAtt * far * far || 1));
    }
    return color;
  }
}
