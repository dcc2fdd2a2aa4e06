/*
 * Checks the meter's rates over uneven windows, and the overlay's rows after one frame whose
 * vertex count is entered by hand.
 */
import { expect, test } from 'vitest';
import { pictureOf, Texture } from '../render/texture.ts';
import { HandWrittenScene } from '../scenes/testkit.ts';
import { TextNode } from '../text/text-node.ts';
import type { StatisticsOverlay } from './overlay.ts';
import { SamplingMeter } from './sampling-meter.ts';

test('a meter has a new rate when its window is full, and keeps it until the next', () => {
  const meter = new SamplingMeter(1000);
  // Seven times 16 is 112, the first sum to reach 100, so the rate is 7 * 1000 / 112 = 62.5. The
  // eighth sample opens the next window: 16 + 234 = 250 ticks for two samples give 8.
  const rates = [16, 16, 16, 16, 16, 16, 16, 16, 234].map((ticks) => `${meter.sample(ticks)} ${meter.samplesPerInterval}`);
  expect(rates.slice(5)).toEqual(['false 0', 'true 62.5', 'false 62.5', 'true 8']);
});

test('the overlay shows the rows of its mask without gaps', () => {
  const file = new HandWrittenScene();
  // Bits 0 and 2 leave out the draw calls, so the triangles move up to 20.
  file.node('statistics', { DisplayMask: ['INT', 0b101] });
  const { game, root } = file.open();
  (root as StatisticsOverlay).initializeOutput({
    picture: pictureOf(new Texture({ width: 1, height: 1, data: null })),
    lineHeight: 20,
    glyphs: new Map(),
  });
  game.stage.frameStatistic.drawCall(12);
  game.frame(200);
  const shown = root.all(TextNode).filter(({ hidden }) => !hidden);
  expect(shown.map(({ y, text }) => `${y} ${text}`)).toEqual(['0 Frames a second: ', '0 10', '20 Triangles: ', '20 4']);
});
