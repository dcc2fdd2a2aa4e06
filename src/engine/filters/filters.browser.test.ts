/*
 * Draws small scenes in a real browser and compares them as text, one letter for a colour and a
 * dot for nothing. The scenes are built here, made plain and handed to the page, where `small`
 * draws them. One test checks the look of each filter with both WebGL versions, the other counts
 * draw calls.
 */
import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import type * as Strip from '../render/strip.ts';
import { bare, plain } from '../render/testkit.ts';
import { blur, byKind, container, fill, full, glow, type SourceNode, sprite } from '../scenes/source.ts';

/**
 * Exists only in the page, so only callbacks of `evaluate` may use it.
 */
declare const small: typeof Strip;

/**
 * A blur also smears downwards; a high bar keeps its ends away from its middle.
 */
const tall = { size: [8, 40] } as const;
const bar = (tint: string, width: number) => fill(tint, { size: [width, '100%'] });
const map = { EdgeMaskScale: { x: 2, y: 2 }, TextureName: 'hole', Edge: 0.5 };

/**
 * Each pattern covers the first eight letters, up to a space. In the last case the position of 99
 * leaves the filter beyond the map's left edge, so its red edge counts everywhere: 2 * 1 - 1 = 1,
 * times the strength of 2, reads two units further right, and the bar moves from 2–5 to 0–3.
 */
const cases: [string, SourceNode, RegExp][] = [
  ['no blur leaves it sharp', blur(0, {}, bar('#f00', 4)), /^\.\.RRRR\.\. /],
  ['a blur spreads', blur(4, tall, bar('#f00', 4)), /^\.rr[rR][rR]rr\. /],
  ['a glow lies behind', glow('#00f', 2, { ...tall, properties: { AlphaMultiplier: 9 } }, bar('#f00', 2)), /^\.[.bB]BRRB[.bB]\. /],
  [
    'an offset is added',
    byKind('colorCorrection', { properties: { ColorOffsetG: 255 } }, sprite('stripes', { size: [4, 2] })),
    /^\.\.YGCW\.\. /,
  ],
  ['an edge mask cuts', byKind('texturedEdgeMask', { properties: map }, fill('#0f0')), /^GG\.\.\.\.GG /],
  [
    'an edge mask that is off does not',
    byKind('texturedEdgeMask', { properties: { ...map, EdgeMaskEnable: false } }, fill('#0f0')),
    /^G{8} /,
  ],
  [
    'a red map shifts',
    byKind(
      'sheetDisplacement',
      { properties: { TextureSheetName: 'stripes', DisplacementPosition: { x: 99, y: 0 }, Strength: { x: 2, y: 0 } } },
      bar('#00f', 4),
    ),
    /^BBBB\.\.\.\. /,
  ],
];

test('filters look the same with either WebGL', async ({ browser }) => {
  const page = await bare(browser);
  for (const [name, source, seen] of cases)
    for (const version of ['webgl2', 'webgl'] as const) {
      const look = await page.evaluate(([root, gl]) => small.strip(root, gl).look(), [plain(container({}, source)), version] as const);
      // Soft, so that one wrong look doesn't hide the cases after it.
      expect.soft(look, `${name}, ${version}`).toMatch(seen);
    }
  await page.close();
});

test('a flush that is enabled is one more call', async ({ browser }) => {
  const page = await bare(browser);
  // The same sprite stands on both sides of the flush, so nothing else splits the batch.
  const stripes = sprite('stripes', { size: full });
  const callsWith = (Enable: boolean) =>
    page.evaluate(
      (root) => {
        const { game, look } = small.strip(root);
        look();
        return game.stage.frameStatistic.drawCallsCount;
      },
      plain(container({}, stripes, byKind('batchFlush', { properties: { Enable } }), stripes)),
    );
  expect([await callsWith(false), await callsWith(true)]).toEqual([1, 2]);
  await page.close();
});
