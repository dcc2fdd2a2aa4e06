/** Particles as scene files hold them. Times are milliseconds, speeds count by the second, angles are degrees, sizes are scales. */

import { colorF, f32, flag, i32, list, type Of, record, reserved, section, size, text, vector } from '../scenes/fields.ts';

/** Bits of a layer's `particlesFlags`. */
export const ParticleFlags = {
  /** They are light. */
  additive: 1,
  /** The emission begins again when its duration is over. */
  repeats: 2,
  /** They turn to where they fly. */
  facesWay: 4,
  /** Nothing is emitted before the first `reset`. */
  waits: 8,
} as const;

/** Which values a key frame sets. The others stay what they were. */
export const KeyFrameUpdateFlags = { Size: 1, Rotate: 2, Color: 4, Frame: 8, Default: 15 } as const;

const settings = {
  /** With a `duration` of 0 it never ends. A `particleLimit` of 0 leaves the layer's capacity. */
  emitterEnvironment: record({
    duration: f32,
    initialParticleCount: f32,
    particleLimit: f32,
    emissionRate: f32,
    startEmitTimePercent: f32,
    endEmitTimePercent: f32,
  }),
  /** With a `directionOrigin`, `angle` counts from the way that leads away from there. With `loopback` the first frame follows the last. */
  emitter: record({
    emitterPosition: vector,
    positionVariance: vector,
    directionOrigin: vector,
    angle: f32,
    angleVariance: f32,
    lifeTime: f32,
    lifeTimeVariance: f32,
    speed: f32,
    speedVariance: f32,
    tangentialAccel: f32,
    tangentialAccelVariance: f32,
    radialAccel: f32,
    radialAccelVariance: f32,
    frameSpeed: f32,
    frameSpeedVariance: f32,
    loopback: flag(i32),
  }),
  /**
   * Over its life a particle also goes along the curve from `startPoint` to `endPoint`, and is drawn to `blendPosition`:
   * with a `blendAlphaMultiplier` of 1 it arrives as it dies.
   */
  physicsEnvironment: record({
    gravity: vector,
    wind: vector,
    airResistance: f32,
    magneticPoint: vector,
    magneticForce: f32,
    blendPosition: vector,
    blendAlphaMultiplier: f32,
    startPoint: vector,
    cPoint1: vector,
    cPoint2: vector,
    endPoint: vector,
    turbulenceEvolution: vector,
    turbulenceAffectSize: f32,
    turbulenceAffectPosition: f32,
    turbulenceFadeInTime: f32,
  }),
  emitterFunction: i32,
  emitterFunctionParameters: record({ circleEmitterRadius: f32, gridEmitterSize: size, gridColumnCount: i32, gridRowCount: i32 }),
};

const keyValues = {
  rotate: f32,
  rotateVariance: f32,
  size: vector,
  sizeVariance: vector,
  color: colorF,
  colorVariance: colorF,
  frame: f32,
  frameVariance: f32,
};
const layer = { emitterIndex: i32, capacity: i32, particlesFlags: i32 };
/** Places in the system's own list of layers, or -1. */
const offspring = { birthIndex: i32, deathIndex: i32 };
/** Two lists: its key frames, and the texts that name its sprite, colour mask and turbulence map. */
const lists = { keyFramesIndicesIndex: i32, indicesArrayIndex: i32 };

/** The sections of the three generations of layers. A system holds the place in this list. */
export const generations = ['particleLayerLegacy', 'particleLayer', 'particleLayer2'] as const;

export const particleSections = {
  particleLayerLegacy: section(61, record({ ...layer, spriteNameIndex: i32, imageNameIndex: i32, ...offspring })),
  particleKeyFrame: section(62, record({ updateFlags: i32, reserved, lifeTime: f32, lifeTimeVariance: f32, ...keyValues })),
  particleLayer: section(63, record({ ...layer, reserved, spriteNameIndex: i32, colorMaskNameIndex: i32, ...offspring, ...lists })),
  particleLayer2: section(64, record({ ...layer, reserved, ...offspring, ...lists })),
  particleKeyFrame2: section(65, record({ updateFlags: i32, reserved, startTimePercent: f32, ...keyValues })),
  /** Its start and end count only for layers without key frames. */
  particleEmitter: section(
    131,
    record({
      ...settings,
      startColor: colorF,
      startColorVariance: colorF,
      startSize: vector,
      startSizeVariance: vector,
      startRotate: f32,
      startRotateVariance: f32,
      endColor: colorF,
      endColorVariance: colorF,
      endSize: vector,
      endSizeVariance: vector,
      endRotate: f32,
      endRotateVariance: f32,
      startFrame: f32,
      startFrameVariance: f32,
    }),
  ),
  particleSystem: section(132, record({ name: text, generation: i32, layers: list })),
};

type Writable<T> = { -readonly [K in keyof T]: T[K] };
export type EmitterRecord = Of<typeof particleSections.particleEmitter.of>;
export type KeyFrame = Writable<Omit<Of<typeof particleSections.particleKeyFrame2.of>, 'reserved'>>;
export type LayerSettings = { -readonly [K in keyof typeof settings]: Writable<EmitterRecord[K]> };

/** An emitter of whose particles none is seen, as it emits none. */
export function plainEmitter(): EmitterRecord {
  const { of } = particleSections.particleEmitter;
  const zeros = of.read(new DataView(new ArrayBuffer(of.size)), 0, { texts: [], lists: [] });
  const [white, whole] = [
    { r: 1, g: 1, b: 1, a: 1 },
    { x: 1, y: 1 },
  ];
  return {
    ...zeros,
    emitterEnvironment: { ...zeros.emitterEnvironment, endEmitTimePercent: 1 },
    emitter: { ...zeros.emitter, lifeTime: 1000 },
    startColor: white,
    endColor: white,
    startSize: whole,
    endSize: whole,
  };
}
