import type { Blend } from './looks.ts';

/** Scene files hold the places in these lists. */
const blendFactors = [
  'Zero', 'One', 'SourceColor', 'InverseSourceColor', 'SourceAlpha', 'InverseSourceAlpha', 'DestinationColor',
  'InverseDestinationColor', 'DestinationAlpha', 'InverseDestinationAlpha',
] as const; // prettier-ignore
type BlendFactor = (typeof blendFactors)[number];

export const effectTypes = [
  'NULL', 'BRIGHTNESS', 'VERTEX_COLOR', 'CONTRAST', 'HUE', 'MASK', 'SATURATION', 'YUV', 'COLOR_OFFSET', 'MULTI_TEXTURE', 'BLUR',
  'MULTI_MASK', 'SIGNED_DISTANCE_FIELD',
] as const; // prettier-ignore
export type EffectType = (typeof effectTypes)[number];

/** What the new colour and the one behind it are multiplied with. */
const factors: Readonly<Record<Blend, readonly [source: BlendFactor, destination: BlendFactor]>> = {
  normal: ['One', 'InverseSourceAlpha'],
  add: ['One', 'One'],
  screen: ['One', 'InverseSourceColor'],
  multiply: ['DestinationColor', 'InverseSourceAlpha'],
};

export function blendDescriptionOf(blend: Blend) {
  const [source, destination] = factors[blend].map((factor) => blendFactors.indexOf(factor)) as [number, number];
  return {
    enable: true,
    blendFunction: 0,
    blendAlphaFunction: 0,
    sourceBlendFactor: source,
    sourceAlphaBlendFactor: source,
    destinationBlendFactor: destination,
    destinationAlphaBlendFactor: destination,
    colorWriteMask: 0b1111,
  };
}

/** The blend that comes nearest. Textures are premultiplied here, so "SourceAlpha" is the same as "One". */
export function blendOf({ enable, sourceBlendFactor, destinationBlendFactor }: ReturnType<typeof blendDescriptionOf>): Blend {
  const [source, destination] = [blendFactors[sourceBlendFactor], blendFactors[destinationBlendFactor]];
  if (!enable) return 'normal';
  if (source === 'DestinationColor' || destination === 'SourceColor') return 'multiply';
  if (source === 'InverseDestinationColor' || destination === 'InverseSourceColor') return 'screen';
  return destination === 'One' ? 'add' : 'normal';
}
