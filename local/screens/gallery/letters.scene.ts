import { byKind, type Changes, column, forever, type Look, text, to } from '../../../src/engine/scenes/source.ts';
import { card, page } from './card.ts';
import { playing } from './steps.ts';

export const figures = '0123456789,$';
export const cell = { width: 52, height: 64 };

/** Each row of the sample is a layer. */
const font = (...rows: number[]) => ({
  picture: 'sample/font',
  lineHeight: cell.height,
  frames: rows.flatMap((row) =>
    [...figures].map((figure, i) => ({
      id: figure.charCodeAt(0),
      sourceX: i * cell.width,
      sourceY: row * cell.height,
      sourceWidth: cell.width,
      sourceHeight: cell.height,
      offsetX: figure === ',' ? -17 : -8,
      offsetY: 0,
      xAdvance: figure === ',' ? 18 : 36,
    })),
  ),
});
const drawn = (rows: number[], properties: NonNullable<Look['properties']>, look: Look = {}) =>
  byKind('text', { size: ['100%', 64], font: font(...rows), properties, ...look });
const swinging = (there: NonNullable<Changes['properties']>, back: typeof there) =>
  playing(forever(to({ properties: there }, 1200), to({ properties: back }, 1200)));
const story = 'The tide brings a chest of gold to every sailor who waits for it in the harbour at dawn.';

export default page(
  'Letters',
  card(
    'A FONT OF PICTURES',
    column(
      { size: ['100%', 'own'] },
      drawn([1], { Num: 1_250_000, Format: '${0}' }),
      drawn([1], { Text: '777', Spacing: 30 }),
      drawn([1], { Text: '1234567890', MaxTextLength: 4 }),
      byKind('field', { size: [240, 64], font: font(1), properties: { Watermark: '000', KeyboardInputType: 'number' } }),
    ),
  ),
  card(
    'ITS LAYERS',
    column(
      { size: ['100%', 'own'] },
      drawn([0, 1], { Num: 98_765, ColorLayer0: '#7a1040' }),
      drawn([0, 1], { Num: 98_765, ColorLayer0: '#40d0ff', ActiveLayersCount: 1 }),
      drawn(
        [0, 1],
        { Num: 98_765, ColorLayer0: '#200830' },
        swinging({ PositionLayer0: { x: 6, y: 8 } }, { PositionLayer0: { x: 0, y: 0 } }),
      ),
    ),
  ),
  card(
    'A DISTANCE FIELD',
    byKind(
      'distanceField',
      {
        properties: {
          FaceColor: '#ffe070',
          EnableOutline: true,
          OutlineColor: '#d02060',
          EnableUnderLayer: true,
          UnderLayerOffset: { x: 1, y: 3 },
        },
        ...swinging({ OutlineDilate: 0.4, FaceDissolve: 0.3 }, { OutlineDilate: 0.2, FaceDissolve: 0 }),
      },
      drawn([2], { Text: '$50', StretchMode: 'fit' }, { size: ['100%', '100%'] }),
    ),
  ),
  card(
    'STRETCHED',
    column(
      { size: ['100%', '100%'] },
      (['fill', 'fit', 'none'] as const).map((mode) =>
        text(`mode ${mode}`, 'title', { size: ['90%', '100%'], properties: { StretchMode: mode } }),
      ),
    ),
  ),
  card(
    'JUSTIFIED',
    text(story, 'body', {
      size: ['100%', '100%'],
      fontSize: 28,
      wrap: true,
      align: 'top left',
      properties: { HorizontalJustify: true, VerticalJustify: true },
    }),
  ),
  card(
    'STROKES, SPACING, WATERMARK',
    column(
      { gap: 12, fit: 1 },
      text('JACKPOT', 'body', {
        fontSize: 56,
        properties: {
          SubLayersCount: 3,
          TtfModeLayer0: 'Stroke',
          StrokeRadiusLayer0: 7,
          ColorLayer0: '#40d0ff',
          TtfModeLayer1: 'Stroke',
          StrokeRadiusLayer1: 4,
          ColorLayer1: '#102060',
        },
      }),
      text('WIDE AWAKE', 'body', { properties: { Spacing: 10, UseKerning: false } }),
      text('', 'body', { properties: { Watermark: 'Nothing here yet', WatermarkColor: '#ffffff70' } }),
    ),
  ),
);
