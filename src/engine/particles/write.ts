import { colorOf, type Vector2D } from '../nodes/values.ts';
import type { SceneData } from '../scenes/file.ts';
import { FUNCTIONS } from './emitter-functions.ts';
import { generations, KeyFrameUpdateFlags, type LayerSettings, ParticleFlags, plainEmitter } from './records.ts';

const groups = ['emitterEnvironment', 'emitter', 'physicsEnvironment', 'emitterFunctionParameters'] as const;
type Settings = LayerSettings['emitterEnvironment'] &
  LayerSettings['emitter'] &
  LayerSettings['physicsEnvironment'] &
  LayerSettings['emitterFunctionParameters'];

/** How a particle looks when this share of its life is over. What is left out stays as it was. */
export interface KeySource {
  readonly at: number;
  readonly size?: number | Vector2D;
  readonly sizeVariance?: number;
  readonly rotate?: number;
  readonly rotateVariance?: number;
  /** `'#ffd04080'` */
  readonly color?: string;
}

/** A layer in a scene's source. The settings are those of `records.ts`; all are 0 unless said. */
export interface LayerSource extends Partial<Readonly<Settings>> {
  /** Each particle begins with any one of them, and goes on by `frameSpeed`. */
  readonly pictures: readonly string[];
  readonly keys: readonly [KeySource, KeySource, ...KeySource[]];
  /** Unless said, as many as the layer can have alive by itself. */
  readonly capacity?: number;
  readonly flags?: readonly (keyof typeof ParticleFlags)[];
  readonly shape?: keyof typeof FUNCTIONS;
  readonly colorMask?: string;
  readonly turbulenceMap?: string;
  /** The layers that emit their `initialParticleCount` where one of its particles is born, and where one dies. */
  readonly birth?: number;
  readonly death?: number;
}

/** `text` and `list` answer places in the scene's pools. */
export function writeParticles(
  scene: SceneData,
  name: string,
  sources: readonly LayerSource[],
  text: (text: string) => number,
  list: (numbers: readonly number[]) => number,
): void {
  const layers = sources.map((source, i) => {
    const { pictures, keys, flags = [], shape = 'box', birth = -1, death = -1 } = source;
    const plain = plainEmitter();
    const given = (group: object) =>
      Object.fromEntries(Object.entries(group).map(([key, value]) => [key, Reflect.get(source, key) ?? value]));
    const settings = Object.fromEntries(groups.map((group) => [group, given(plain[group])]));
    const record = { ...plain, ...settings, emitterFunction: Object.keys(FUNCTIONS).indexOf(shape) };
    const { emitterEnvironment, emitter } = record;
    const mostAlive =
      emitterEnvironment.initialParticleCount + (emitterEnvironment.emissionRate * (emitter.lifeTime + emitter.lifeTimeVariance)) / 1000;
    const sheet = `${name} layer ${i}`;
    scene.textureSheet.push({ name: sheet, textures: pictures.map(text) });
    const layer = {
      emitterIndex: scene.particleEmitter.push(record) - 1,
      capacity: source.capacity ?? Math.ceil(mostAlive),
      particlesFlags: flags.reduce((all, flag) => all | ParticleFlags[flag], 0),
      reserved: undefined,
      birthIndex: birth,
      deathIndex: death,
      keyFramesIndicesIndex: list(keys.map((key) => scene.particleKeyFrame2.push(keyFrameOf(key, pictures.length)) - 1)),
      indicesArrayIndex: list([sheet, source.colorMask, source.turbulenceMap].map((picture) => (picture ? text(picture) : -1))),
    };
    return scene.particleLayer2.push(layer) - 1;
  });
  scene.particleSystem.push({ name, generation: generations.indexOf('particleLayer2'), layers });
}

function keyFrameOf(
  { at, size, sizeVariance = 0, rotate, rotateVariance, color }: KeySource,
  frames: number,
): SceneData['particleKeyFrame2'][number] {
  const { Size, Rotate, Color } = KeyFrameUpdateFlags;
  const part = (shift: number) => ((colorOf(color ?? '#fff') >>> shift) & 255) / 255;
  return {
    updateFlags: (size === undefined ? 0 : Size) | ((rotate ?? rotateVariance) === undefined ? 0 : Rotate) | (color ? Color : 0),
    reserved: undefined,
    startTimePercent: at,
    rotate: rotate ?? 0,
    rotateVariance: rotateVariance ?? 0,
    size: typeof size === 'object' ? size : { x: size ?? 1, y: size ?? 1 },
    sizeVariance: { x: sizeVariance, y: sizeVariance },
    color: { r: part(0), g: part(8), b: part(16), a: part(24) },
    colorVariance: { r: 0, g: 0, b: 0, a: 0 },
    frame: frames / 2,
    frameVariance: frames / 2,
  };
}
