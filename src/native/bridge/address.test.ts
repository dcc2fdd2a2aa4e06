import { expect, test } from 'vitest';
import { URL, URLSearchParams } from './address.ts';

test.each([
  { address: 'https://h:8080/p?q=1#f', is: ['h', '8080', '/p', '?q=1', '#f', 'https://h:8080'], why: 'all its parts' },
  { address: 'https://h', is: ['h', '', '/', '', '', 'https://h'], why: 'the path is there even if nobody wrote it' },
  { address: 'https://h/a%2e%2Eb', is: ['h', '', '/a..b', '', '', 'https://h'], why: 'dots may be written in two ways' },
])('$address: $why', ({ address, is }) => {
  const { hostname, port, pathname, search, hash, origin } = new URL(address);
  expect([hostname, port, pathname, search, hash, origin]).toEqual(is);
});

function outcome(work: () => string): string {
  try {
    return work();
  } catch (error) {
    return String(error);
  }
}
test.each([
  { base: 'https://h/a/', gives: 'https://h/a/x.json', why: 'below a folder' },
  { base: 'https://h/x.json', gives: 'https://h/x.json', why: 'the base is that file already' },
  { base: 'https://h/a.html', gives: 'https://h/a.html/x.json', why: 'the base stays whole' },
  { base: undefined, gives: 'TypeError: Invalid URL', why: 'nothing to begin with' },
  { base: 'folder', gives: 'TypeError: Invalid base URL: folder', why: 'the base is no address' },
])('x.json in $base: $why', ({ base, gives }) => {
  expect(outcome(() => new URL('x.json', base).href)).toBe(gives);
});

test('a query keeps its order, its empty values and every "=" but the first, and changes its address', () => {
  const address = new URL('https://h/p?a=1&a=2&b&=x&&t=abc==&plus=1+1#f');
  const query = address.searchParams;
  expect([query.getAll('a'), query.get('b'), query.get('t'), query.get('plus'), query.get('c')]).toEqual([
    ['1', '2'],
    '',
    'abc==',
    '1+1',
    null,
  ]);
  query.set('a', 'x y');
  query.delete('t');
  query.append('c', 7);
  expect(address.toJSON()).toBe('https://h/p?a=x%20y&b=&plus=1%2B1&c=7#f');
  expect(() => new URLSearchParams('a=%')).toThrow(URIError);
});
