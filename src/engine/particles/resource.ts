import { sum } from '../../runtime/numbers.ts';
import { entry } from '../scenes/fields.ts';
import type { SceneData } from '../scenes/file.ts';
import { type EmitterRecord, generations, type KeyFrame, KeyFrameUpdateFlags } from './records.ts';

/** A layer of a particle system, of whichever generation it was in its file. */
export interface ParticleLayerResource {
  readonly emitter: EmitterRecord;
  /** At least two. */
  readonly keyFrames: readonly KeyFrame[];
  readonly capacity: number;
  readonly particlesFlags: number;
  readonly sprite: string | undefined;
  /** Lies over the area of emission: a particle takes the colour of the place where it is born. */
  readonly colorMask: string | undefined;
  /** Its red and green push particles across and down. */
  readonly turbulenceMap: string | undefined;
  readonly birthIndex: number;
  readonly deathIndex: number;
}

/** More would fill the memory of a phone. */
const mostParticles = 200_000;

export const picturesOf = ({ sprite, colorMask, turbulenceMap }: ParticleLayerResource): string[] =>
  [sprite, colorMask, turbulenceMap].filter((name) => name !== undefined);

/** Of a layer that has none of its own. */
export function getKeyFrames(emitter: EmitterRecord): [KeyFrame, KeyFrame] {
  const at = (end: 'start' | 'end', startTimePercent: number, updateFlags: number): KeyFrame => ({
    updateFlags,
    startTimePercent,
    rotate: emitter[`${end}Rotate`],
    rotateVariance: emitter[`${end}RotateVariance`],
    size: { ...emitter[`${end}Size`] },
    sizeVariance: { ...emitter[`${end}SizeVariance`] },
    color: { ...emitter[`${end}Color`] },
    colorVariance: { ...emitter[`${end}ColorVariance`] },
    frame: emitter.startFrame,
    frameVariance: emitter.startFrameVariance,
  });
  const { Default, Frame } = KeyFrameUpdateFlags;
  return [at('start', 0, Default & ~Frame), at('end', 1, Default)];
}

export function layersOf(data: SceneData, { generation, layers }: SceneData['particleSystem'][number]): ParticleLayerResource[] {
  const records: readonly SceneData[(typeof generations)[number]][number][] = data[entry(generations, generation, 'generation')];
  const read = layers.map((index): ParticleLayerResource => {
    const layer = entry(records, index, 'particle layer');
    const { capacity, particlesFlags, birthIndex, deathIndex } = layer;
    if (capacity < 0) throw new Error(`A layer has a capacity of ${capacity}.`);
    for (const other of [birthIndex, deathIndex]) if (other >= 0) entry(layers, other, 'layer');
    const emitter = entry(data.particleEmitter, layer.emitterIndex, 'emitter');
    const text = (at = -1) => (at < 0 ? undefined : entry(data.texts, at, 'text'));
    const list = (at: number) => (at < 0 ? [] : entry(data.lists, at, 'list'));
    const [sprite, colorMask, turbulenceMap] = 'indicesArrayIndex' in layer ? list(layer.indicesArrayIndex) : [layer.imageNameIndex];
    const keys = 'keyFramesIndicesIndex' in layer ? keyFramesOf(data, list(layer.keyFramesIndicesIndex)) : [];
    return {
      emitter,
      keyFrames: keys.length >= 2 ? keys : getKeyFrames(emitter),
      capacity,
      particlesFlags,
      sprite: ('spriteNameIndex' in layer && text(layer.spriteNameIndex)) || text(sprite),
      colorMask: ('colorMaskNameIndex' in layer && text(layer.colorMaskNameIndex)) || text(colorMask),
      turbulenceMap: text(turbulenceMap),
      birthIndex,
      deathIndex,
    };
  });
  const all = sum(read.map(({ capacity }) => capacity));
  if (all > mostParticles) throw new Error(`Its layers have room for ${all} particles; ${mostParticles} are the most.`);
  return read;
}

/** Those of the first generation say how long it is to the next one. */
function keyFramesOf(data: SceneData, indices: readonly number[]): KeyFrame[] {
  if (data.particleKeyFrame2.length > 0) return indices.map((index) => entry(data.particleKeyFrame2, index, 'key frame'));
  const keys = indices.map((index) => entry(data.particleKeyFrame, index, 'key frame'));
  const until = (end: number) => sum(keys.slice(0, end).map(({ lifeTime }) => lifeTime));
  return keys.map((key, i) => ({ ...key, startTimePercent: until(i) / (until(-1) || 1) }));
}
