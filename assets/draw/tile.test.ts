import { Resvg } from '@resvg/resvg-js';
import { expect, test } from 'vitest';
import { registry } from '../../src/machines/registry.ts';
import { themeOf } from '../faces/theme.ts';
import { picture } from './svg.ts';
import { tile, tileSize } from './tile.ts';

test.each([
  { machine: 477, world: 'a stadium' },
  { machine: 678, world: 'a rainforest' },
])('the world of machine $machine reaches the right side of its tile: $world', ({ machine }) => {
  const svg = picture(...tileSize, () => tile(themeOf(registry[machine]!)));
  const { pixels, width } = new Resvg(svg, { fitTo: { mode: 'zoom', value: 0.5 } }).render();
  const lightAt = (x: number) => {
    const upperPart = Array.from({ length: 40 }, (_, y) => 4 * ((15 + y) * width + x));
    return upperPart.reduce((sum, at) => sum + pixels[at]! + pixels[at + 1]! + pixels[at + 2]!, 0);
  };
  expect(lightAt(width - 15) / lightAt(14)).toBeGreaterThan(0.6);
});
