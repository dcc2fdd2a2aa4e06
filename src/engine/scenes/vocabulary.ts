/** What a scene file and the nodes made from it call things. Files hold the places in these lists, so add only at their ends. */

export const kinds = [
  'container', 'holder', 'clip', 'button', 'list', 'toggle', 'slider', 'sprite', 'progress', 'text', 'field',
  'fill', 'tiles', 'frames', 'mesh', 'target', 'copy', 'area', 'scrollBar', 'video', 'speaker',
] as const; // prettier-ignore
export type Kind = (typeof kinds)[number];

export const valueTypes = ['flag', 'int', 'float', 'color', 'text', 'numbers'] as const;
export type ValueType = (typeof valueTypes)[number];

/** What scenes and their animations may set. */
export const properties = {
  id: 'text',
  order: 'int',
  visible: 'flag',
  blend: 'text',
  pivotX: 'float',
  pivotY: 'float',
  x: 'float',
  y: 'float',
  scaleX: 'float',
  scaleY: 'float',
  angle: 'float',
  alpha: 'float',
  color: 'color',
  picture: 'text',
  text: 'text',
  style: 'text',
  fontSize: 'float',
  alignX: 'float',
  alignY: 'float',
  wrap: 'flag',
  shrink: 'flag',
  value: 'float',
  toward: 'text',
  checked: 'flag',
  hint: 'text',
  maxLength: 'int',
  inputType: 'text',
  snap: 'text',
  padding: 'float',
  shape: 'text',
  skewX: 'float',
  skewY: 'float',
  timeScale: 'float',
  brightness: 'float',
  contrast: 'float',
  saturation: 'float',
  hue: 'float',
  stretch: 'text',
  offsetX: 'float',
  offsetY: 'float',
  /** One name in each line. */
  pictures: 'text',
  frame: 'float',
  pointsAcross: 'int',
  pointsDown: 'int',
  points: 'numbers',
  mode: 'text',
  keeps: 'flag',
  track: 'text',
  media: 'text',
  playing: 'flag',
  loop: 'flag',
  volume: 'float',
  category: 'text',
} satisfies Record<string, ValueType>;
export type Property = keyof typeof properties;

interface Values {
  flag: boolean;
  int: number;
  float: number;
  color: number;
  text: string;
  numbers: readonly number[];
}
export type Value = Values[ValueType];
/** The properties of one node, as far as its scene sets them. */
export type Look = { readonly [P in Property]?: Values[(typeof properties)[P]] };

/** The kinds of nodes that a node of this kind shows something of: its `source`. */
export const sources: { readonly [K in Kind]?: readonly Kind[] } = { copy: ['target'], scrollBar: ['list', 'area'] };
/** The kinds that can be the `mask` of any other. */
export const masks: readonly Kind[] = ['sprite', 'frames', 'target', 'copy', 'video'];

export const easings = ['linear', 'out', 'in', 'spring'] as const;
export type Easing = (typeof easings)[number];

/** What animations can do besides changing properties: enter a state, play a sound, raise an event. */
export const methods = ['enter', 'sound', 'raise'] as const;
export type Method = (typeof methods)[number];

/** The kind of rule that waits for an event by its name. */
export const byName = 1;
