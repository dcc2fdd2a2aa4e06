/*
 * Translates the words of scene sources into the properties of nodes. `propertiesOf` looks a word
 * up in one table, where a string just renames it and a function turns the value into one or more
 * properties. Anchors go through `pointOf`, which makes shares of a box from them, and colours
 * through `colorOf`.
 */
import { colorOf } from '../nodes/values.ts';
import type { Anchor } from './source.ts';

/**
 * An anchor that names neither side of an axis lies in its middle, so 'left' gives [0, 0.5].
 */
const share = (text: string, low: string, high: string) => (text.includes(low) ? 0 : text.includes(high) ? 1 : 0.5);
export const pointOf = (anchor: Anchor = 'middle') => [share(anchor, 'left', 'right'), share(anchor, 'top', 'bottom')] as const;

/** The words of `source.ts` as properties of nodes. A node gets those of them that its kind has. */
const words: Readonly<Record<string, string | ((value: any) => Readonly<Record<string, unknown>>)>> = {
  kind: (kind: string) => (kind === 'clip' ? { ScissorEnable: true } : {}),
  id: 'Id',
  order: 'DrawOrder',
  visible: 'Visible',
  hidden: (isHidden: boolean) => ({ Visible: !isHidden }),
  timeScale: 'TimeScale',

  x: 'PositionX',
  y: 'PositionY',
  scale: (scale: number) => ({ ScaleX: scale, ScaleY: scale }),
  scaleX: 'ScaleX',
  scaleY: 'ScaleY',
  angle: 'Angle',
  skewX: 'SkewX',
  skewY: 'SkewY',
  pivot: (anchor: Anchor) => ({ Pivot: { x: pointOf(anchor)[0], y: pointOf(anchor)[1] } }),

  // A share from 0 to 1 becomes a byte: 0.5 gives 128.
  alpha: (alpha: number) => ({ ColorA: Math.round(alpha * 255) }),
  // Red is the lowest byte of the packed colour. Whatever lies above the lower 24 bits is dropped,
  // so a tint leaves `ColorA` to `alpha`.
  tint(text: string) {
    const color = colorOf(text);
    return { ColorR: color & 255, ColorG: (color >> 8) & 255, ColorB: (color >> 16) & 255 };
  },
  brightness: 'Brightness',
  contrast: 'Contrast',
  saturation: 'Saturation',
  hue: 'Hue',
  colorOffset: (text: string) => ({ ColorOffset: colorOf(text) }),
  cull: 'CullMode',
  textureFunction: 'TextureFunction',

  picture: 'SpriteName',
  track: 'TrackName',
  stretch: 'StretchMode',
  align: (anchor: Anchor) => ({ HAlignment: pointOf(anchor)[0], VAlignment: pointOf(anchor)[1] }),
  frame: 'Frame',
  offsetX: 'OffsetX',
  offsetY: 'OffsetY',
  toward: 'Direction',
  mode: 'Mode',
  keeps: 'ClearMode',
  clearColor: (text: string) => ({ ClearColor: colorOf(text) }),

  text: 'Text',
  style: 'Style',
  fontSize: 'FontSize',
  wrap: 'Wrap',
  shrink: 'BestFit',
  hint: 'Watermark',
  hintColor: (text: string) => ({ WatermarkColor: colorOf(text) }),
  maxLength: 'MaxTextLength',
  type: 'KeyboardInputType',

  touchArea: ([x, y, width, height]: readonly number[]) => ({ TouchArea: { x, y, width, height } }),
  acceptTouch: 'AcceptTouch',
  touchable: 'Touchable',
  on: 'Down',
  value: 'Value',
  snap: 'Snap',
  centersFew: 'CentersFew',
  growsFew: 'GrowsFew',
  softEnd: 'SoftEnd',
  padding: 'Padding',
  rowLength: 'DefaultRowHeight',
  // With 'own' the mode alone is set, and no width is given.
  columnWidth: (width: number | 'own') => (width === 'own' ? { DefaultColumnResizeMode: 'Content' } : { DefaultColumnWidth: width }),
  rowHeight: (height: number | 'own') => (height === 'own' ? { DefaultRowResizeMode: 'Content' } : { DefaultRowHeight: height }),

  media: (name: string) => ({ SoundName: name, VideoName: name }),
  playing: 'Playing',
  loop: 'Loop',
  volume: 'Volume',
  category: 'Category',
};

/**
 * An unknown word or an undefined value gives no pairs, while false, 0 and null are passed on. One
 * word can give several pairs: 'scale' with 2 gives ScaleX 2 and ScaleY 2.
 */
export function propertiesOf(word: string, value: unknown): [name: string, value: unknown][] {
  const meaning = words[word];
  if (meaning === undefined || value === undefined) return [];
  return typeof meaning === 'string' ? [[meaning, value]] : Object.entries(meaning(value));
}
