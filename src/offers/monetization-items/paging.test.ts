import { expect, test } from 'vitest';
import { behavioursOf } from './paging.ts';

const items = (ids: string) => ids.split('').map((id) => ({ id }));

test.each([
  ['abc', 'ac', 'VISIBLE JUMP_UP'],
  ['ab', 'xab', 'APPEAR JUMP_DOWN JUMP_DOWN'],
  ['ab', 'abxy', 'VISIBLE VISIBLE APPEAR VISIBLE'],
])('a page of two items changes from %s to %s', (before, after, behaviours) =>
  expect(behavioursOf(items(before), items(after), { first: 0, last: 1 }).join(' ')).toBe(behaviours),
);
