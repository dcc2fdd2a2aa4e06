/*
 * Maps the property names of scene files to the optional details of a text's look. An accessor
 * knows where a value is kept, either directly in the details or in one of the sub-layers, and
 * `row` or `word` makes a property of it. Every write ends in `refine`, which puts a new look on
 * the node.
 */
import { oneWordOf, type Rows } from '../nodes/properties.ts';
import { stretchDirections, stretchModes } from '../nodes/stretch.ts';
import { type Values, type ValueType, WHITE } from '../nodes/values.ts';
import { MAX_SUB_LAYERS_COUNTS, type SubLayer, type TextDetails } from './details.ts';
import type { Written } from './look-properties.ts';

/**
 * Neither the old look nor its details are changed in place. The merge is shallow: a key that is
 * given replaces the old value whole, so a caller that changes part of a list must pass all of it.
 */
const refine = (node: Written, details: TextDetails) => void (node.look = { ...node.look, details: { ...node.look.details, ...details } });

/** Where a value is kept. */
interface Access {
  get(node: Written): unknown;
  set(node: Written, value: unknown): void;
}
/**
 * Properties may share a key: `Spacing` and `SpacingF` both write `letterSpacing`, and the later
 * write wins.
 */
const own = (key: keyof TextDetails): Access => ({
  get: ({ look }) => look.details?.[key],
  set: (node, value) => refine(node, { [key]: value }),
});
const ofLayer = (layer: number, key: keyof SubLayer): Access => ({
  get: ({ look }) => look.details?.subLayers?.[layer]?.[key],
  set(node, value) {
    // Copied, because the old look still holds the former list.
    const subLayers = [...(node.look.details?.subLayers ?? [])];
    // Setting layer 2 first leaves 0 and 1 without a value, which is why readers must expect
    // undefined layers. The layer's other fields are kept.
    subLayers[layer] = { ...subLayers[layer], [key]: value };
    refine(node, { subLayers });
  },
});

const row = <T extends ValueType>(type: T, { get, set }: Access, unset: Values[T]) => ({
  type,
  // The fallback is only what reading gives; it is not stored. A 0 or false that was written
  // counts as a value and comes back as such.
  get: (node: Written) => (get(node) ?? unset) as Values[T],
  set,
});
const word = ({ get, set }: Access, words: readonly unknown[]) => oneWordOf(words, get, set);
/**
 * `strokesOf` compares with exactly these spellings, so the lists must match the types in the
 * details.
 */
const modes = ['Normal', 'Stroke'];
const strokeTypes = ['OutLine', 'Border'];

/**
 * Called for layers 0 to 2, which gives names such as `PositionLayer0` and `ColorLayer2`.
 */
const layerRows = (layer: number): Rows<Written> => ({
  [`PositionLayer${layer}`]: row('VECTOR_2D', ofLayer(layer, 'position'), { x: 0, y: 0 }),
  [`ColorLayer${layer}`]: row('COLOR', ofLayer(layer, 'color'), WHITE),
  [`TtfModeLayer${layer}`]: word(ofLayer(layer, 'mode'), modes),
  [`StrokeTypeLayer${layer}`]: word(ofLayer(layer, 'strokeType'), strokeTypes),
  [`StrokeRadiusLayer${layer}`]: row('FLOAT', ofLayer(layer, 'strokeRadius'), 0),
});

/** Of texts and fields alike. */
export const letterProperties: Rows<Written> = {
  Spacing: row('FLOAT', own('letterSpacing'), 0),
  SpacingF: row('FLOAT', own('letterSpacing'), 0),
  LineSpacing: row('FLOAT', own('lineSpacing'), 0),
  LineSpacingF: {
    ...row('FLOAT', own('lineSpacing'), 0),
    turn: 1,
    // 2.75 stays 2.75 with a font of pictures and becomes 2 without. The font is looked at when
    // the value is written, so one that comes later doesn't bring the fraction back.
    set: (node: Written, units: number) => refine(node, { lineSpacing: node.look.details?.glyphMap ? units : Math.trunc(units) }),
  },
  UseKerning: row('BOOL', own('useKerning'), true),
  UseAdvance: row('BOOL', own('useAdvance'), true),
  StretchMode: word(own('stretchMode'), stretchModes),
  StretchDirection: word(own('stretchDirection'), stretchDirections),
  Clip: ['BOOL', 'clip'],
  Bold: row('BOOL', own('bold'), false),
  TtfMode: word(own('mode'), modes),
  StrokeType: word(own('strokeType'), strokeTypes),
  StrokeRadius: row('FLOAT', own('strokeRadius'), 0),
  SubLayersCount: row('INT', own('subLayersCount'), 0),
  ActiveLayersCount: row('INT', own('activeLayersCount'), MAX_SUB_LAYERS_COUNTS),
  ...Object.assign({}, ...Array.from({ length: MAX_SUB_LAYERS_COUNTS }, (_, layer) => layerRows(layer))),
};

/** Of texts only. */
export const detailProperties: Rows<Written> = {
  MaxTextLength: row('INT', own('maxLength'), 0),
  Watermark: { ...row('STRING', own('watermark'), ''), isTranslated: true },
  WatermarkColor: row('COLOR', own('watermarkColor'), WHITE),
  EnableFormatter: row('BOOL', own('enableFormatter'), true),

  Tokenizer: word(own('tokenizer'), ['words', 'letters']),
  FormatBounds: row('SIZE', own('formatBounds'), { width: 0, height: 0 }),
  HorizontalJustify: row('BOOL', own('horizontalJustify'), false),
  VerticalJustify: row('BOOL', own('verticalJustify'), false),
  HorizontalClip: row('BOOL', own('horizontalClip'), false),
  VerticalClip: row('BOOL', own('verticalClip'), false),
};
