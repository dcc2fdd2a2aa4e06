import { expect, test } from 'vitest';
import { clubLines, keepPlaces, lines, pageStarts } from './table.ts';

const games = (count: number) => Array.from({ length: count }, (_, i) => ({ gameId: i + 1 }));
const item = (id: string) => ({ id });
const isLarge = ({ gameId }: { gameId: number }) => gameId >= 3 && gameId <= 4;

test.each([
  { why: 'an odd one stands alone', items: [], count: 5, lanes: 2, seen: ['1 2', '3 4', '5'] },
  { why: 'no machines, no lines', items: [], count: 0, lanes: 2, seen: [] },
  {
    why: 'other things are spread out',
    items: ['a', 'b'],
    count: 15,
    lanes: 2,
    seen: ['1 2', '3 4', '5 6', '<a>', '7 8', '9 10', '11 12', '13 14', '<b>', '15'],
  },
  { why: 'those that are left over follow', items: ['a', 'b', 'c'], count: 2, lanes: 2, seen: ['1 2', '<a>', '<b>', '<c>'] },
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

test.each([
  { why: 'row by row, with a separator', count: 14, soon: 0, seen: '1 4|2 5|3 6|<>|7 11|8 12|9 13|10 14' },
  { why: 'the last page is filled up, and tells what comes soon', count: 8, soon: 8, seen: '1 4|2 5|3 6|<new>|7 -|8 -|- -|- -' },
  { why: 'the first page has no label', count: 7, soon: 2, seen: '1 4|2 5|3 6|<>|7 -|- -|- -|- -' },
  { why: 'an item takes room on its page', count: 4, soon: 0, items: ['<a>'], seen: '1 2|<a>|<>|3 -|4 -|- -|- -' },
  { why: 'no machines, no pages', count: 0, soon: 0, seen: '' },
])('club pages: $why', ({ count, soon, items = [], seen }) => {
  const all = games(count).map(({ gameId }) => ({ gameId, isComingSoon: gameId === soon }));
  const shown = clubLines(all, { lanes: 2, columnsPerPage: 4, firstPageColumns: 3, items, separator: (isNew) => (isNew ? '<new>' : '<>') });
  expect(shown.map(({ item, small }) => item ?? small.map((game) => game?.gameId ?? '-').join(' ')).join('|')).toBe(seen);
});

test('a page ends before the line that would be cut off, or at a break', () => {
  const all = [{ length: 40 }, { length: 40 }, { length: 40 }, { length: 10, isPageBreak: true }, { length: 300 }, { length: 10 }];
  expect(pageStarts(all, ({ length }) => length, 100)).toEqual([0, 2, 3, 4, 5]);
});

test.each([
  { why: 'what is new waits behind them', now: 'new M1 race M2 M3', lines: 'M1 race new M2 M3' },
  { why: 'what is over leaves', now: 'M1 M2 M3', lines: 'M1 M2 M3' },
  { why: 'other machines are placed anew', now: 'new M9 race M1 M2', lines: 'new M9 race M1 M2' },
])('lines that a player sees keep their places: $why', ({ now, lines }) => {
  const read = (all: string) => all.split(' ').map((name) => ({ name, ...(name.startsWith('M') ? {} : { item: name }) }));
  const kept = keepPlaces(read('M1 race'), read(now), (one, other) => one.name === other.name);
  expect(kept.map(({ name }) => name).join(' ')).toBe(lines);
});
