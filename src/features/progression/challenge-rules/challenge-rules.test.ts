import { expect, test } from 'vitest';
import { validateTemplate } from './api.ts';

test.each([
  ['', true],
  ['Spin', true],
  ['Win [amount] in [machine][]', true],
  ['Win [a [b] c]', false],
  ['Win [amount', false],
  ['] and [', false],
  [undefined, false],
])('the rule %j is sound: %s', (template, isSound) => expect(validateTemplate(template)).toBe(isSound));
