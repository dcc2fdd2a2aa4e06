import type { Value } from '../../../src/engine/nodes/values.ts';
import { blur, byKind, column, container, forever, glow, type Look, sprite, text, to } from '../../../src/engine/scenes/source.ts';
import { card, page } from './card.ts';
import { playing } from './steps.ts';

const size = [220, 190] as const;
const treasure = column({}, sprite('ui/chest', { size: [130, 118] }), text('JACKPOT', 'title', { fontSize: 36 }));
const swinging = (name: string, from: Value, end: Value, ...more: string[]): Look => {
  const go = (change: Value | readonly [Value, Value]) =>
    to({ properties: Object.fromEntries([name, ...more].map((one) => [one, change])) }, 1800, 'linear');
  return playing(forever(go([from, end]), go(from)));
};

export default page(
  'Filters',
  card('BLUR', blur(0, { size, ...swinging('BlurWidth', 2, 20, 'BlurHeight') }, treasure)),
  card('GLOW', glow('#40e0ff', 20, { size, ...swinging('AlphaMultiplier', 1, 3) }, treasure)),
  card('COLOUR CORRECTION', byKind('colorCorrection', { saturation: 0, ...swinging('ColorOffsetR', 0, 120) }, treasure)),
  card(
    'DISPLACEMENT',
    byKind(
      'sheetDisplacement',
      {
        size,
        properties: { TextureSheetName: 'sample/waves', Strength: { x: 8, y: 5 }, UAddressMode: 'Wrap', VAddressMode: 'Wrap' },
        ...playing(
          forever(
            to(
              {
                properties: {
                  Offset: [
                    { x: 0, y: 0 },
                    { x: 1, y: 1 },
                  ],
                },
              },
              2000,
              'linear',
            ),
          ),
        ),
      },
      treasure,
    ),
  ),
  card(
    'EDGE MASK',
    byKind(
      'texturedEdgeMask',
      {
        size,
        properties: { TextureName: 'fx/halo', EdgeMaskPosition: { x: -146, y: -160 }, EdgeMaskScale: { x: 2, y: 2 }, SmoothStep: 0.06 },
        ...swinging('Edge', 0.3, 1),
      },
      treasure,
    ),
  ),
  card(
    'STATISTICS, AFTER A FLUSH',
    byKind('batchFlush', { properties: { Enable: true } }),
    container({ size: [260, 130] }, byKind('statistics', { properties: { Style: 'caption' } })),
  ),
);
