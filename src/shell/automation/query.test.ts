/*
 * Runs queries against a small tree of plain items, so the language is tested without a game.
 * `grow` builds the tree once for all tests, which only read it, and `read` turns results into
 * short texts that a table can hold. One table has queries with their values, another those that
 * must fail, either while the text is read or when it is evaluated.
 */
import { expect, test } from 'vitest';
import { type Item, search, type Value } from './query.ts';
import { ExpectedException } from './reader.ts';

type Branch = readonly [name: string, text: string, ...children: Branch[]];

const grow = ([name, text, ...branches]: Branch, parent?: Item): Item => {
  const item: Item & { children: Item[]; properties: Item[] } = { name, text, parent, children: [], properties: [] };
  if (text) item.properties.push({ name: 'text', text, parent: item, children: [], properties: [] });
  item.children.push(...branches.map((branch) => grow(branch, item)));
  return item;
};
const lobby = grow([
  'game',
  '',
  ['games', '', ['tile', 'Amber Bay', ['lock', '5']], ['tile', 'Lamp Bazaar'], ['tile', 'Old "Town"', ['lock', '12 abc']]],
  ['bar', '', ['coins', '1,000'], ['lock', '']],
]);
/**
 * An item without text is shown by its name alone; numbers, booleans and strings stay as they are.
 */
const read = (value: Value) => (Array.isArray(value) ? value.map(({ name, text }) => `${name} ${text}`.trim()) : value);

// `count(//lock) * 2 - 1` is 5 because there are three locks, the one without text included. `lock
// > 5` leaves out the lock with 5 and takes "12 abc" as 12.
test.each<[query: string, found: unknown, why: string]>([
  ['//tile', ['tile Amber Bay', 'tile Lamp Bazaar', 'tile Old "Town"'], 'all of a name, as they stand'],
  ['/games/*[2]', ['tile Lamp Bazaar'], 'by its place'],
  ['games/tile[last()]', ['tile Old "Town"'], 'without a slash, from where the search starts'],
  ["//tile[@text = 'Amber Bay']/lock", ['lock 5'], 'by a property'],
  [`//tile[. = 'Old "Town"']`, ['tile Old "Town"'], 'quotes within the others'],
  ['//*[@text][lock]', ['tile Amber Bay', 'tile Old "Town"'], 'by what it has'],
  ['//lock/..', ['tile Amber Bay', 'tile Old "Town"', 'bar'], 'from below'],
  ['//lock/ancestor::games', ['games'], 'each once, however often it is found'],
  ['//tile[lock > 5] | /bar/coins', ['tile Old "Town"', 'coins 1,000'], 'numbers at the start of a text; two sets'],
  ['/bar/preceding-sibling::node()', ['games'], 'beside it'],
  ['count(//lock) * 2 - 1 = 5 and not(//nothing)', true, 'operators bind as in arithmetic'],
  ['1 + 2 * 3', 7, 'as above'],
  ["  ' 12abc ' + 0 ", 12, 'blanks around a number'],
  ["''", '', 'an empty text'],
  ['/', ['game'], 'the root'],
])('%s: %s (%s)', (query, found) => expect(read(search(query, lobby))).toEqual(found));

// A part of the message is enough to match, so long lists of expected tokens are given only by
// their end.
test.each([
  ["//tile[@text = 'Amber]", 'Expected Literal'],
  ['//tile]', 'Expected [, or DeepStepDelimiter, or /, or an operator, or the end'],
  ['(//tile', 'or an operator, or )'],
  ['not(1, 2)', 'Incorrect parameter count: not'],
  ['true(1)', 'Incorrect parameter count: true'],
  ['shout(1)', 'evaluated a function which is not defined: shout'],
  ['$winner', 'evaluated a variable which is not defined: winner'],
  ['true() + 1', "can't compute plus of boolean and number"],
  ["//tile | 'x'", "can't compute union of node set and string"],
])('%s fails: %s', (query, message) => expect(() => search(query, lobby)).toThrow(message));

test('what was expected is told from left to right', () => {
  const failure = new ExpectedException([
    { tokenName: 'Literal', position: 7 },
    { tokenName: 'a name', position: 3 },
  ]);
  expect([failure.message, failure.position]).toEqual(['Expected a name, or Literal at character 7', 3]);
});
