import { expect, test } from 'vitest';
import { lines } from './table.ts';

const games = (count: number) => Array.from({ length: count }, (_, i) => ({ gameId: i + 1 }));
const item = (id: string) => ({ id });
const isLarge = ({ gameId }: { gameId: number }) => gameId >= 3 && gameId <= 4;

test.each([
  { why: 'an odd one stands alone', items: [], count: 5, lanes: 2, seen: ['1 2', '3 4', '5'] },
  { why: 'no machines, no lines', items: [], count: 0, lanes: 2, seen: [] },
  { why: 'other things are spread out', items: ['a', 'b'], count: 8, lanes: 2, seen: ['<a>', '1 2', '3 4', '5 6', '<b>', '7 8'] },
  { why: 'those that are left over follow', items: ['a', 'b', 'c'], count: 2, lanes: 2, seen: ['<a>', '1 2', '<b>', '<c>'] },
])('$count machines, $lanes side by side: $why', ({ items, count, lanes, seen }) => {
  const shown = lines(items.map(item), games(count), lanes, () => false);
  expect(shown.map(({ item, small }) => (item ? `<${item.id}>` : small.map(({ gameId }) => gameId).join(' ')))).toEqual(seen);
});

test.each([
  { lanes: 2, seen: ['1 2', '[3]', '[4]', '5 6', '7 8', '9'] },
  { lanes: 4, seen: ['1 2 5 6', '[3] 7 8 9', '[4]'] },
])('large machines stand where they come, with $lanes lanes', ({ lanes, seen }) => {
  const shown = lines([], games(9), lanes, isLarge);
  expect(
    shown.map(({ large, small }) => [large && `[${large.gameId}]`, ...small.map(({ gameId }) => gameId)].filter(Boolean).join(' ')),
  ).toEqual(seen);
});
