import type { Texture } from './texture.ts';

/** Scene files hold the places in these lists. The values are WebGL's names for the same. */
export const blendFactors = {
  Zero: 'ZERO',
  One: 'ONE',
  SourceColor: 'SRC_COLOR',
  InverseSourceColor: 'ONE_MINUS_SRC_COLOR',
  SourceAlpha: 'SRC_ALPHA',
  InverseSourceAlpha: 'ONE_MINUS_SRC_ALPHA',
  DestinationColor: 'DST_COLOR',
  InverseDestinationColor: 'ONE_MINUS_DST_COLOR',
  DestinationAlpha: 'DST_ALPHA',
  InverseDestinationAlpha: 'ONE_MINUS_DST_ALPHA',
} as const;
export const blendFunctions = { Add: 'FUNC_ADD', Subtract: 'FUNC_SUBTRACT', ReverseSubtract: 'FUNC_REVERSE_SUBTRACT' } as const;
export const compareFunctions = {
  Never: 'NEVER',
  Less: 'LESS',
  LessOrEqual: 'LEQUAL',
  Greater: 'GREATER',
  GreaterOrEqual: 'GEQUAL',
  Equal: 'EQUAL',
  NotEqual: 'NOTEQUAL',
  Always: 'ALWAYS',
} as const;
export const stencilOperations = {
  Keep: 'KEEP',
  Zero: 'ZERO',
  Replace: 'REPLACE',
  Increment: 'INCR',
  Decrement: 'DECR',
  Invert: 'INVERT',
  IncrementWrap: 'INCR_WRAP',
  DecrementWrap: 'DECR_WRAP',
} as const;
export const minFilters = {
  NearestMipNearest: 'NEAREST_MIPMAP_NEAREST',
  NearestMipLinear: 'NEAREST_MIPMAP_LINEAR',
  LinearMipNearest: 'LINEAR_MIPMAP_NEAREST',
  LinearMipLinear: 'LINEAR_MIPMAP_LINEAR',
} as const;
export const magFilters = { Nearest: 'NEAREST', Linear: 'LINEAR' } as const;
export const addressModes = { Clamp: 'CLAMP_TO_EDGE', Wrap: 'REPEAT', Mirror: 'MIRRORED_REPEAT' } as const;

export const effectTypes = [
  'NULL',
  'BRIGHTNESS',
  'VERTEX_COLOR',
  'CONTRAST',
  'HUE',
  'MASK',
  'SATURATION',
  'YUV',
  'COLOR_OFFSET',
  'MULTI_TEXTURE',
  'BLUR',
  'MULTI_MASK',
  'SIGNED_DISTANCE_FIELD',
] as const;
export type EffectType = (typeof effectTypes)[number];

/** Which fields of a description are words, and of which list. */
const vocabularies = {
  blendFunction: blendFunctions,
  blendAlphaFunction: blendFunctions,
  sourceBlendFactor: blendFactors,
  sourceAlphaBlendFactor: blendFactors,
  destinationBlendFactor: blendFactors,
  destinationAlphaBlendFactor: blendFactors,
  depthFunction: compareFunctions,
  stencilFunction: compareFunctions,
  fail: stencilOperations,
  zFail: stencilOperations,
  zPass: stencilOperations,
  minFilter: minFilters,
  magFilter: magFilters,
  addressModeU: addressModes,
  addressModeV: addressModes,
};
type Field = keyof typeof vocabularies;
type Words<F extends Field> = { readonly [K in F]: keyof (typeof vocabularies)[K] };

export interface BlendDescription extends Words<Extract<Field, `blend${string}` | `${string}Factor`>> {
  readonly enable: boolean;
  /** Red is 1, green 2, blue 4, alpha 8. */
  readonly colorWriteMask: number;
}
export interface DepthStencilDescription extends Words<'depthFunction' | 'stencilFunction' | 'fail' | 'zFail' | 'zPass'> {
  readonly depthEnable: boolean;
  readonly depthWriteEnable: boolean;
  readonly stencilEnable: boolean;
  readonly referenceValue: number;
  readonly stencilMask: number;
  readonly stencilWriteMask: number;
}
export interface SamplerDescription extends Words<'minFilter' | 'magFilter' | 'addressModeU' | 'addressModeV'> {
  /** Below 0, textures that are kept in smaller sizes too stay sharper. */
  readonly mipLodBias?: number;
}

/** A description as a scene file has it. */
type Stored<D> = { readonly [K in keyof D]: K extends Field ? number : D[K] };
const translated = (description: object, word: (words: string[], value: never, field: string) => unknown) =>
  Object.fromEntries(
    Object.entries(description).map(([field, value]) => {
      const words = vocabularies[field as Field];
      return [field, words ? word(Object.keys(words), value as never, field) : value];
    }),
  );
export const stored = <D extends object>(description: D) => translated(description, (words, word) => words.indexOf(word)) as Stored<D>;
export const described = <D extends object>(record: Stored<D>) =>
  translated(record, (words, index, field) => {
    if (index in words) return words[index];
    throw new Error(`Its ${field} is ${index}, but should be below ${words.length}.`);
  }) as D;

const blending = (source: keyof typeof blendFactors, destination: keyof typeof blendFactors): BlendDescription => ({
  enable: true,
  blendFunction: 'Add',
  blendAlphaFunction: 'Add',
  sourceBlendFactor: source,
  sourceAlphaBlendFactor: source,
  destinationBlendFactor: destination,
  destinationAlphaBlendFactor: destination,
  colorWriteMask: 0b1111,
});

/** `add` is light, `screen` a softer one that never burns out, `multiply` a shadow or coloured glass. */
export const blends = {
  normal: blending('One', 'InverseSourceAlpha'),
  add: blending('One', 'One'),
  screen: blending('One', 'InverseSourceColor'),
  multiply: blending('DestinationColor', 'InverseSourceAlpha'),
  nonPremultAlphaBlend: blending('SourceAlpha', 'InverseSourceAlpha'),
  nonPremultAdditiveBlend: blending('SourceAlpha', 'One'),
  disabled: { ...blending('One', 'Zero'), enable: false },
  /** For what only marks the stencil. */
  disabledWriteMaskNone: { ...blending('One', 'Zero'), enable: false, colorWriteMask: 0 },
};
/** How a node meets what lies behind it. */
export type Blend = keyof typeof blends | BlendDescription;

/** Colours leave the shaders multiplied with their alpha already, so a description that asks for that needs no more than "One". */
export function premultiplied(blend: BlendDescription): BlendDescription {
  if (blend.sourceBlendFactor !== 'SourceAlpha') return blend;
  const sourceAlphaBlendFactor = blend.sourceAlphaBlendFactor === 'SourceAlpha' ? 'One' : blend.sourceAlphaBlendFactor;
  return { ...blend, sourceBlendFactor: 'One', sourceAlphaBlendFactor };
}

/** By its name if it has one: the usual ones are drawn the fast way. */
export function blendOf(description: BlendDescription): Blend {
  const fields = Object.entries(premultiplied(description)) as [keyof BlendDescription, unknown][];
  const names = Object.keys(blends) as (keyof typeof blends)[];
  return names.find((name) => fields.every(([field, value]) => blends[name][field] === value)) ?? description;
}

const untested: DepthStencilDescription = {
  depthEnable: false,
  depthWriteEnable: false,
  depthFunction: 'Always',
  stencilEnable: false,
  referenceValue: 1,
  stencilMask: 255,
  stencilWriteMask: 255,
  fail: 'Keep',
  zFail: 'Keep',
  zPass: 'Keep',
  stencilFunction: 'Always',
};
export const depthStencils = {
  disabled: untested,
  depthLess: { ...untested, depthEnable: true, depthWriteEnable: true, depthFunction: 'Less' },
  depthGreater: { ...untested, depthEnable: true, depthWriteEnable: true, depthFunction: 'Greater' },
  stencilAlwaysReplace: { ...untested, stencilEnable: true, zPass: 'Replace' },
  stencilNeverReplace: { ...untested, stencilEnable: true, stencilFunction: 'Never', fail: 'Replace' },
  stencilEqualKeep: { ...untested, stencilEnable: true, stencilFunction: 'Equal' },
  stencilNotEqualKeep: { ...untested, stencilEnable: true, stencilFunction: 'NotEqual' },
} satisfies Record<string, DepthStencilDescription>;

const linear: SamplerDescription = { minFilter: 'LinearMipLinear', magFilter: 'Linear', addressModeU: 'Clamp', addressModeV: 'Clamp' };
export const samplers = {
  linear,
  nearest: { ...linear, minFilter: 'NearestMipNearest', magFilter: 'Nearest' },
  wrap: { ...linear, addressModeU: 'Wrap', addressModeV: 'Wrap' },
} satisfies Record<string, SamplerDescription>;

/** Which side isn't drawn. What is mirrored shows its back. */
export const cullModes = ['Inherit', 'None', 'Front', 'Back'] as const;
/** What the colour of a node does to its picture. */
export const textureFunctions = ['Modulate', 'Add'] as const;

/** A way of its own to colour pixels. */
export interface Shading {
  /** GLSL 1.00 that defines `vec4 shade(vec2 spot)`. It may call `read(spot)`, and use `values` and `texel`, the size of a pixel. */
  readonly source: string;
  /** Up to 32 numbers, which it finds as `vec4 values[8]`. */
  readonly values: readonly number[];
  /** Another texture, which it finds as `second`. */
  readonly second?: Texture | undefined;
}

/** What a call is drawn with. */
export interface RenderState {
  readonly blend: BlendDescription;
  readonly sampler: SamplerDescription;
  readonly depthStencil: DepthStencilDescription;
  readonly cullMode: Exclude<(typeof cullModes)[number], 'Inherit'>;
  readonly textureFunction: (typeof textureFunctions)[number];
  readonly shading: Shading | undefined;
  /** The fast way can't draw it. */
  readonly isRare: boolean;
}

export const plainState: RenderState = {
  blend: blends.normal,
  sampler: samplers.linear,
  depthStencil: depthStencils.disabled,
  cullMode: 'None',
  textureFunction: 'Modulate',
  shading: undefined,
  isRare: false,
};

export const isSameState = (one: RenderState, other: RenderState): boolean =>
  (Object.keys(one) as (keyof RenderState)[]).every((key) => one[key] === other[key]);
