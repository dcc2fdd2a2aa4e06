import { runInContext, runInThisContext } from 'node:vm';
import { expect, test } from 'vitest';
import { phone } from './bridge/testkit.ts';

const expressions = [
  '[3, 1, 2].toSorted()',
  '[3, 11, 2].toSorted((a, b) => b - a)',
  '[1, 2, 3].toReversed()',
  '[1, 2, 3, 4].toSpliced(1, 2, 9)',
  '[1, 2, 3, 4].toSpliced(1)',
  '[1, 2, 3].with(-1, 9)',
  '[[1, 2].at(-1), [1, 2].at(), [1].at(5), Uint8Array.of(7, 8).at(-2), "abc".at(-1), "abc".at(3)]',
  '[[1, 2, 3, 4].findLast((n) => n % 2), [1, 2].findLastIndex((n) => n > 5), [].findLast(() => true)]',
  '["a.b.c".replaceAll(".", "$&$&"), "aXbX".replaceAll(/x/gi, "-"), "1+1+1".replaceAll("+", (sign) => `(${sign})`)]',
  '[Object.hasOwn({ a: 1 }, "a"), Object.hasOwn({}, "toString")]',
  '[new AggregateError([1, 2], "two").errors, String(new AggregateError([], "two")), new WeakRef([5]).deref()]',
  '(() => { const names = []; for (const name in []) names.push(name); return names; })()',
  '(() => { try { return [1].with(1, 2); } catch (error) { return error.name; } })()',
  '[...new TextEncoder().encode("é😀")].concat(new TextDecoder().decode(Uint8Array.of(0xef, 0xbb, 0xbf, 97, 0xf0, 0x9f, 0x98, 0x80, 0xc3, 0xa9, 0xff)))',
];

test.each(expressions)('an engine from 2020 answers as a new one: %s', async (expression) => {
  const { scope } = await phone();
  const [old, young] = [runInContext(expression, scope), runInThisContext(expression)].map((value) => JSON.stringify(value));
  expect(old).toBe(young);
});

test('it also has files and forms', async () => {
  const { scope } = await phone();
  const blob = new scope.Blob(['é', new scope.Blob([Uint8Array.of(97).buffer]), Uint8Array.of(0, 98).subarray(1)], { type: 'text/plain' });
  const form = new scope.FormData();
  form.append('id', 7 as never);
  expect([await blob.text(), blob.size, blob.type, (await blob.arrayBuffer()).byteLength, ...form]).toEqual([
    'éab',
    4,
    'text/plain',
    4,
    ['id', '7'],
  ]);
});
